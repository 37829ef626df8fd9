/** Words that the speech program reads with a wrong tone, in pinyin: it knows one reading for each character. */
const words: Record<string, string> = {
  中了毒: 'zhong4 le5 du2',
  中毒: 'zhong4 du2',
  倒下: 'dao3 xia4',
  僧侣: 'seng1 lv3',
  刺中: 'ci4 zhong4',
  占卜: 'zhan1 bu3',
  反败为胜: 'fan3 bai4 wei2 sheng4',
  可恶: 'ke3 wu4',
  命中: 'ming4 zhong4',
  处决: 'chu3 jue2',
  尽管: 'jin3 guan3',
  得到: 'de2 dao4',
  得票: 'de2 piao4',
  成为: 'cheng2 wei2',
  欢迎: 'huan1 ying2',
  正中: 'zheng4 zhong4',
  烧糊: 'shao1 hu2',
  稍息: 'shao4 xi1',
  脏: 'zang1',
  获得: 'huo4 de2',
  都得听: 'dou1 dei3 ting1',
  长得: 'zhang3 de5',
  间谍: 'jian4 die2',
  队长: 'dui4 zhang3',
}

/** 一 and 不 bend to the tone that follows, which the program leaves out. */
const bends: [pattern: RegExp, pinyin: string][] = [
  [/一(?=[个切次页箭位定共夜下])/g, ' yi2 '],
  [/一(?=[刀名张杯滴章起局条边天点轮])/g, ' yi4 '],
  [/不(?=[像叫幸会用落骗是认])/g, ' bu2 '],
  [/不(?=[住上见了回清])/g, ' bu5 '],
]

const misread = new RegExp(Object.keys(words).join('|'), 'g')

export function spell(text: string): string {
  const spelt = text.replace(misread, (word) => ` ${words[word]} `)
  return bends.reduce((so, [pattern, pinyin]) => so.replace(pattern, pinyin), spelt)
}
