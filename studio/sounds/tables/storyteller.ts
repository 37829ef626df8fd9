/*
 * Builds the table that pairs the file names of the storyteller games with a cue for each: a
 * spoken line, an effect, or speech over an effect. The partial tables are spread into
 * `gamecMusic`, so a name given twice would silently keep the later cue. The `.wav` names come
 * last and have no sound of their own: `night.wav` becomes `same('gamecMusic/night.mp3')`, so a
 * name in `alsoWav` needs its `.mp3` entry here. Some cues are only pieces of a sentence:
 * `zuoye.mp3`, a seat such as `3.mp3` and `siwang.mp3` together tell that number three died last
 * night.
 */
import { type Cues, effect, same, say, sayOver } from '../cue.ts'
import { birds, curtainUp, doom, skillUsed, triumph } from '../effects.ts'

/**
 * The place in this list decides both the file name and the words, so the order has to stay, and a
 * further seat goes at the end. Index 0 gives `1.mp3` with "一号", index 9 gives `10.mp3` with "十号",
 * and index 11 gives `12.mp3` with "十二号". `split('')` cuts between single characters, which suits
 * one to ten but would break "十一" into "十" and "一", so the last two are added whole by `concat`.
 * Names count from 1 here, while those in `korvane.ts` count from 0, so the same file name there
 * means another seat.
 */
const numbers = '一二三四五六七八九十'.split('').concat('十一', '十二')

/** Seats, to be joined into sentences: "请" "三号" "开始发言". */
const seats: Cues = Object.fromEntries(numbers.map((number, i) => [`${i + 1}.mp3`, say(`${number}号`)]))

/** The storyteller leads through day and night. */
const phases: Cues = {
  'game_start.mp3': sayOver(curtainUp, 0.75, '游戏开始。'),
  'night.mp3': say('天黑了，请闭眼。'),
  'huairenhuren.mp3': say('邪恶的同伴，请睁眼，彼此相认。', 'shadow'),
  'evilFirst.mp3': say('邪恶阵营，请先行动。', 'shadow'),
  'day.mp3': say('天亮了，请睁眼。'),
  'xiaoniao.mp3': effect(birds),
  'zuoye.mp3': say('昨夜'),
  'siwang.mp3': say('不幸死亡。'),
  'pinganye.mp3': say('昨夜是平安夜，无人死亡。'),
  'qing.mp3': say('请'),
  'kaishishunxufayan.mp3': say('开始，依次发言。'),
  'ziyoufayn.mp3': say('现在，自由发言。'),
  '9100.mp3': say('处决之前，最后的自由发言。'),
  'timing.mp3': say('提名'),
  'zibian.mp3': say('请为自己辩护。'),
  'startVote.mp3': say('现在，开始投票。'),
  'beichujue.mp3': say('被处决。'),
  'pinganri.mp3': say('今天是平安日，无人被处决。'),
  'good_success.mp3': sayOver(triumph, 1.1, '善良阵营，获得胜利！'),
  'bad_success.mp3': sayOver(doom, 1.1, '邪恶阵营，获得胜利。', 'shadow'),
}

/** Asks a player to use the role's skill. */
const skills: Cues = {
  'xiaoemosharen.mp3': say('小恶魔，今晚，你要杀谁？', 'shadow'),
  'toudu.mp3': say('投毒者，今晚，你要给谁下毒？', 'shadow'),
  'jiandie.mp3': say('间谍，魔典为你翻开。', 'shadow'),
  'guanjia.mp3': say('管家，请选择你的主人。'),
  'angur.mp3': say('占卜师，请选择两名玩家。'),
  'senglv.mp3': say('僧侣，今晚，你要守护谁？'),
  'shouyaren.mp3': say('守鸦人，请查验一名玩家。'),
  'lieshou.mp3': say('猎手，请选择你的目标。'),
  'skill_ok.mp3': effect(skillUsed),
  // Comes before the seat that dies for naming the virgin.
  'zhenjiezhe.mp3': say('贞洁者，发动技能。'),
}

/** A role introduces itself to its player (4000), and has the last word when its side has won (1) or lost (2). */
const roles: Cues = {
  // 小恶魔
  'Role-1-4000.mp3': say('嘘，今晚，谁先倒下？', 'demon'),
  'Role-1-15000-1.mp3': say('天亮了？可惜，已经没有人了。', 'demon'),
  'Role-1-15000-2.mp3': say('下一个夜晚，我还会回来。', 'demon'),
  // 男爵
  'Role-2-4000.mp3': say('城里的外来客，都是我请来的。', 'shadow'),
  'Role-2-15000-1.mp3': say('我的客人们，帮了大忙。', 'shadow'),
  'Role-2-15000-2.mp3': say('唉，请错客人了。', 'shadow'),
  // 投毒者
  'Role-3-4000.mp3': say('一滴就够，没人尝得出来。', 'shadow'),
  'Role-3-15000-1.mp3': say('我的毒药，从不失手。', 'shadow'),
  'Role-3-15000-2.mp3': say('药量，还是太轻了。', 'shadow'),
  // 红唇女郎
  'Role-4-4000.mp3': say('恶魔倒下那天，就轮到我登场。', 'woman'),
  'Role-4-15000-1.mp3': say('红色，果然最配胜利。', 'woman'),
  'Role-4-15000-2.mp3': say('口红还没干，戏就散了。', 'woman'),
  // 间谍
  'Role-5-4000.mp3': say('你们的秘密，我都读过了。', 'shadow'),
  'Role-5-15000-1.mp3': say('情报在手，轻松取胜。', 'shadow'),
  'Role-5-15000-2.mp3': say('原来，你们也在看着我。', 'shadow'),
  // 酒鬼: meets his true self only when all is over.
  'Role-6-15000-1.mp3': say('我们赢了？再来一杯！', 'elder'),
  'Role-6-15000-2.mp3': say('我还以为，我很清醒。', 'elder'),
  // 管家
  'Role-7-4000.mp3': say('主人举手，我才举手。', 'elder'),
  'Role-7-15000-1.mp3': say('主人，胜利已为您备好。', 'elder'),
  'Role-7-15000-2.mp3': say('主人，是我服侍不周。', 'elder'),
  // 陌客
  'Role-8-4000.mp3': say('我是好人，只是长得不像。', 'lad'),
  'Role-8-15000-1.mp3': say('这回，总该相信我了吧？', 'lad'),
  'Role-8-15000-2.mp3': say('都怪我，太像坏人了。', 'lad'),
  // 圣徒
  'Role-9-4000.mp3': say('千万别处决我，否则，全城遭殃。', 'elder'),
  'Role-9-15000-1.mp3': say('愿光明，永远照着小镇。', 'elder'),
  'Role-9-15000-2.mp3': say('我早就说过，别碰我。', 'elder'),
  // 洗衣妇
  'Role-10-4000.mp3': say('脏衣服，最藏不住身份。', 'woman'),
  'Role-10-15000-1.mp3': say('洗干净了，小镇又白又亮！', 'woman'),
  'Role-10-15000-2.mp3': say('这块污渍，没能洗掉。', 'woman'),
  // 图书管理员
  'Role-11-4000.mp3': say('书里写着，城里来了外人。', 'woman'),
  'Role-11-15000-1.mp3': say('这一章，结局圆满。', 'woman'),
  'Role-11-15000-2.mp3': say('最后一页，被人撕走了。', 'woman'),
  // 调查员
  'Role-12-4000.mp3': say('两个人里，必有一个爪牙。', 'lad'),
  'Role-12-15000-1.mp3': say('案子破了，收工！', 'lad'),
  'Role-12-15000-2.mp3': say('线索断了，可恶。', 'lad'),
  // 厨师
  'Role-13-4000.mp3': say('坏人坐在一起，我闻得出来。', 'lad'),
  'Role-13-15000-1.mp3': say('庆功宴，我来掌勺！', 'lad'),
  'Role-13-15000-2.mp3': say('这锅汤，烧糊了。', 'lad'),
  // 共情者
  'Role-14-4000.mp3': say('左右邻居的心，我都听得见。', 'woman'),
  'Role-14-15000-1.mp3': say('我听见了，大家都在笑。', 'woman'),
  'Role-14-15000-2.mp3': say('我听见了，却没说清楚。', 'woman'),
  // 占卜师
  'Role-15-4000.mp3': say('水晶球亮了，恶魔，你藏不住。', 'woman'),
  'Role-15-15000-1.mp3': say('水晶球，从不骗人。', 'woman'),
  'Role-15-15000-2.mp3': say('雾太浓，我看错了。', 'woman'),
  // 送葬者
  'Role-16-4000.mp3': say('死者会告诉我，他是谁。', 'elder'),
  'Role-16-15000-1.mp3': say('明天，不用再挖坑了。', 'elder'),
  'Role-16-15000-2.mp3': say('看来，我又有得忙了。', 'elder'),
  // 僧侣
  'Role-17-4000.mp3': say('安心睡吧，今夜我来守门。', 'elder'),
  'Role-17-15000-1.mp3': say('灯还亮着，小镇平安。', 'elder'),
  'Role-17-15000-2.mp3': say('我守住了门，没守住人心。', 'elder'),
  // 守鸦人
  'Role-18-4000.mp3': say('我若死去，乌鸦会替我说话。', 'woman'),
  'Role-18-15000-1.mp3': say('乌鸦回家了，天也亮了。', 'woman'),
  'Role-18-15000-2.mp3': say('今夜，连乌鸦都不叫了。', 'woman'),
  // 贞洁者
  'Role-19-4000.mp3': say('想提名我？先想清楚。', 'woman'),
  'Role-19-15000-1.mp3': say('清白，就是最好的盾。', 'woman'),
  'Role-19-15000-2.mp3': say('清白，也挡不住谎言。', 'woman'),
  // 猎手
  'Role-20-4000.mp3': say('我只有一箭，绝不落空。', 'lad'),
  'Role-20-15000-1.mp3': say('一箭命中，漂亮！', 'lad'),
  'Role-20-15000-2.mp3': say('箭射出去，就收不回来了。', 'lad'),
  // 士兵
  'Role-21-4000.mp3': say('恶魔？尽管来，伤不了我。', 'lad'),
  'Role-21-15000-1.mp3': say('小镇守住了，全体稍息！', 'lad'),
  'Role-21-15000-2.mp3': say('我没倒下，小镇却倒下了。', 'lad'),
  // 镇长
  'Role-22-4000.mp3': say('撑到最后三个人，小镇就有救。', 'elder'),
  'Role-22-15000-1.mp3': say('各位乡亲，我们赢了！', 'elder'),
  'Role-22-15000-2.mp3': say('小镇的钥匙，我没守住。', 'elder'),
}

/** The resource list also names these with another ending. */
const alsoWav = [
  'night',
  'huairenhuren',
  'evilFirst',
  'xiaoniao',
  'startVote',
  'toudu',
  'xiaoemosharen',
  'angur',
  'jiandie',
  'senglv',
  'guanjia',
  'shouyaren',
]

/** Both storyteller games: the one led by a person and the quick one. */
export const gamecMusic: Cues = {
  ...seats,
  ...phases,
  ...skills,
  ...roles,
  ...Object.fromEntries(alsoWav.map((name) => [`${name}.wav`, same(`gamecMusic/${name}.mp3`)])),
}
