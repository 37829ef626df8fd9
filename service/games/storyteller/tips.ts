import { roleOf } from '../../catalogue/roles'
import { called } from '../record'
import { inWords } from '../town/news'
import * as role from '../town/roles'
import { askTonight, learns, orderTonight, wakingSeats } from '../town/rulebook'
import { isNight, nameOf, seatsOf } from '../town/town'
import type { ToldTown } from './state'

/** What a storyteller may want to say, by role: advice for its player. */
const advice: Record<number, string[]> = {
  [role.IMP]: ['白天多听少说，先想好要假扮谁', '别急着杀最聪明的人，大家会怀疑为什么', '快暴露时可以选自己，让爪牙接替你'],
  [role.BARON]: ['可以假扮一名外来者，反正场上外来者多', '替恶魔挡住第一波怀疑'],
  [role.POISONER]: ['毒那些每晚都能得到消息的人', '白天听听谁的信息最有用，今晚就轮到他'],
  [role.SCARLET]: ['先低调活下来，恶魔倒下时你就是主角', '白天可以装作信息不多的镇民'],
  [role.SPY]: ['记住所有人的身份，挑一个不在场的角色来假扮', '把好人的身份悄悄告诉同伴'],
  [role.BUTLER]: ['选一位你信得过的主人', '可以先不说自己是管家'],
  [role.RECLUSE]: ['早点说明自己是陌客，免得大家查错人', '被怀疑时别慌，能力本来就会看错你'],
  [role.SAINT]: ['无论如何别让大家处决你', '可以公开身份，请大家放心'],
  [role.WASHERWOMAN]: ['先私聊这两名玩家，看谁的说法对得上', '确认了一名好人，就多和他合作'],
  [role.LIBRARIAN]: ['找到外来者，就知道有没有男爵', '其中一人可能是酒鬼，他自己并不知道'],
  [role.INVESTIGATOR]: ['不急着公开，先听听这两人怎么说', '两人里至少有一个不可信'],
  [role.CHEF]: ['数字大于零，就留意坐在一起的两人', '数字是零也很有用'],
  [role.EMPATH]: ['邻座死亡后，新的邻座会带来新消息', '把每天的数字都记下来'],
  [role.SEER]: ['每晚换一组人查，慢慢缩小范围', '记住：有一名好人也会显示成恶魔'],
  [role.UNDERTAKER]: ['推动大家处决可疑的人，你晚上就能验证', '你的消息能看出谁在说谎'],
  [role.MONK]: ['守护公开了重要身份的人', '别每晚都守护同一个人'],
  [role.RAVENKEEPER]: ['可以装作很重要的角色，吸引恶魔来杀你', '想好死后要查谁'],
  [role.VIRGIN]: ['请一位你相信的镇民来提名你，就能证明彼此', '在那之前别让别人先提名'],
  [role.HUNTER]: ['机会只有一次。白天告诉大家“我向3号放箭”，你就射中了或者射空了', '等消息多了再放箭'],
  [role.SOLDIER]: ['可以装作信息很多的角色，替别人挨刀', '夜里没有死人时，想想是不是自己'],
  [role.MAYOR]: ['活到最后三人，劝大家不要处决', '别太早公开身份'],
}

/** What changes from night to night; the rest is known from the first one on. */
const news: Record<number, string[]> = {
  [role.EMPATH]: ['你的存活邻座里有0名邪恶玩家', '你的存活邻座里有1名邪恶玩家', '你的存活邻座里有2名邪恶玩家'],
  [role.SEER]: ['你选的两人当中有恶魔', '你选的两人当中没有恶魔'],
  [role.UNDERTAKER]: ['今天被处决的玩家是'],
  [role.RAVENKEEPER]: ['你查验的玩家是'],
}

export const firstAdvice = (id: number) => `你是${nameOf(id)}。${advice[id]?.[0] ?? ''}。有什么不明白的，可以随时问我。`

/** What a player may hear tonight, in words. */
export function told(state: ToldTown, seat: number, picks?: number[]) {
  const news = learns(state, seat, picks)
  return news && inWords(news)
}

/** Phrases for each role in the story: what to ask or to tell tonight, and what to advise. */
export const tips = (state: ToldTown) =>
  seatsOf(state).map((seat) => {
    const { shown } = state.players[seat]!
    const said = [
      isNight(state) && orderTonight(state).includes(shown) ? askTonight(state, shown) : undefined,
      ...(news[shown] ?? [told(state, seat)]),
      `请记住你的能力：${roleOf(shown)?.brief}`,
    ]
    return { name: nameOf(shown), operation: said.filter((text) => text !== undefined), suggestion: advice[shown] ?? [] }
  })

/** What the assistant tells the storyteller when night falls: who wakes, and what those who learn something may hear. */
export function nightPlan(state: ToldTown): string {
  const lines = wakingSeats(state).map((seat) => {
    const { shown, role: held } = state.players[seat]!
    // Nobody but its author can know how a role of their own is run.
    const said = [told(state, seat) ?? askTonight(state, shown), roleOf(shown)?.own && roleOf(shown)!.running].filter(Boolean).join('。')
    return `${called(seat)}${held === shown ? '' : `${nameOf(held)}/`}${nameOf(shown)}${said ? `：${said}` : ''}`
  })
  return lines.length ? `今晚依次唤醒\n${lines.join('\n')}` : '今晚没有人需要唤醒'
}
