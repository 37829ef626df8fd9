import { cardOf, rolePages } from '@/rooms/korvane/roles'

export interface Chapter {
  /** A picture among the files of the service. */
  picture: string
  title: string
  text: string
}

const step = (name: string, title: string, text: string): Chapter => ({ picture: `/static/art/${name}.svg`, title, text })

const pagesOf = (evil: boolean) => rolePages.filter((role) => role.evil === evil).map(({ id, name, skill, advice }): Chapter => ({ picture: cardOf(id), title: name, text: skill + advice }))

/** Who is who in Korvane. */
export const roles: Record<'bad' | 'good', Chapter[]> = { bad: pagesOf(true), good: pagesOf(false) }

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
