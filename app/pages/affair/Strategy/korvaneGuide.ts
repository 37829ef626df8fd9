export interface Chapter {
  /** A picture among the files of the service. */
  picture: string
  title: string
  text: string
}

const role = (number: number, title: string, text: string): Chapter => ({ picture: `/card/krv-${number}.svg`, title, text })
const step = (name: string, title: string, text: string): Chapter => ({ picture: `/static/art/${name}.svg`, title, text })

/** Who is who in Korvane. */
export const roles: Record<'bad' | 'good', Chapter[]> = {
  bad: [
    role(5, '刺客', '好人完成三次任务后，你有一次出手的机会。刺中梅林，坏人反败为胜。'),
    role(4, '莫甘娜', '在派西维尔眼里，你和梅林一模一样。学着像梅林那样说话。'),
    role(7, '爪牙', '你认识同伴。该投成功还是失败，要和他们想到一起。'),
    role(2, '黑老大', '梅林看不见你。别浪费这份信任，最关键的一票常常在你手里。'),
    role(6, '奥伯伦', '你和同伴互不认识。从发言和投票里把他们找出来。'),
    role(10, '坏兰', '只在兰斯洛特局登场。你可能中途换到好人那边，话别说得太满。'),
  ],
  good: [
    role(1, '梅林', '你看得见坏人，只有黑老大藏得住。帮好人避开他们，又不能让刺客认出你。'),
    role(3, '派西维尔', '你看得见梅林和莫甘娜，却分不清谁是谁。认出梅林，替他挡刀。'),
    role(8, '忠臣', '你没有额外的线索。听发言，看投票，把可靠的人带上车。'),
    role(9, '好兰', '只在兰斯洛特局登场。你可能中途换到坏人那边，记得看自己的身份。'),
  ],
}

export const flow: Chapter[] = [
  step('cards', '1. 拿到身份', '5到10人一局。坏人互相认识，梅林也看见他们，然后天亮。'),
  step('table', '2. 队长组队', '队长选出这一轮执行任务的人，大家从队长开始依次发言。'),
  step('hand', '3. 投票上车', '每个人投赞成或反对，过半才出发。没过半，换下一位队长。连续组队失败到强制轮，再不通过，坏人直接获胜。'),
  step('letter', '4. 执行任务', '队员各出一张牌。好人只能出成功，坏人可以出失败。有一张失败，任务就失败；保护轮要两张。'),
  step('mirror', '5. 女神验人', '人多的时候，拿着女神的人可以查看一位玩家的阵营，再把女神交给他。'),
  step('dagger', '6. 最后一刀', '三次任务失败，坏人获胜。三次成功，刺客还有一次机会找出梅林：刺错了，好人才算真正获胜。'),
]

export const play: Chapter[] = [
  step('quill', '记住每一次投票', '谁赞成了失败的队伍，谁总和坏消息坐在一起？票型比发言更诚实。'),
  step('magnifier', '失败牌的张数会说话', '两个人上车、一张失败牌，坏人就在这两人当中。先把范围缩小，再找人。'),
  step('wizard-hat', '梅林：把答案藏进问题里', '别直接点出坏人。多问、多听，让忠臣自己得出结论。'),
  step('shield', '派西维尔：替梅林站出来', '认准了就大胆带队。刺客把你当成梅林，你就赢了一半。'),
  step('mask', '坏人：第一轮不急着失败', '先混成可靠的人，把失败牌留给关键的一轮。两个坏人同车时，只要一张就够。'),
  step('clock', '发言先说结论', '先说支持谁上车，再说理由，最后说投什么票。三句话，大家都记得住。'),
]
