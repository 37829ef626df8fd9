import { wakesAt, type Waking, wakingOrder, wakings } from '../../../protocol/games/nights'
import { DEMON, MINION, OUTSIDER, type RolePage, roleOf, TOWNSFOLK } from '../../catalogue/roles'
import { remembered } from '../../remembered'
import { dice, shuffled } from '../chance'
import { demonAmong, everybody, type Insight, neighbours, oneOfTwo, pairs, roleOfExecuted, roleOfPick, seenBy } from './insight'
import type { News } from './news'
import { likeOf, picksOf } from './readings'
import * as role from './roles'
import { groupOn, holder, isAlive, isNight, isSober, living, seatsOf, type Town, withPlayer } from './town'

/**
 * The rulebook: what each role of Drovask does, and when. Cards, their words and their examples stand in the catalogue.
 * One rule holds for all: who is poisoned or drunk wakes, chooses and hears news like anybody else, but nothing comes of it and the news may be false.
 */

interface Ability {
  role: number
  wakes: Waking
  /** How many seats it chooses, whom among, how a storyteller asks for them, and the sound of it. */
  picks?: number
  among?(town: Town, seat: number): number[]
  ask?: string
  sound?: string
  /** What its choice does to the town. */
  does?<T extends Town>(town: T, seat: number, picked: number, second?: number): T
  /** What it finds out. */
  learns?: Insight
}

const others = (town: Town, seat: number) => living(town).filter((other) => other !== seat)

/** What each of the roles that wake is asked, does and learns. */
const turns: Readonly<Record<number, Omit<Ability, 'role' | 'wakes'>>> = {
  [role.POISONER]: {
    ask: '投毒者，今晚要给谁下毒？',
    sound: 'toudu',
    picks: 1,
    among: living,
    does: (town, _seat, picked) => withPlayer(town, picked, { poisoned: town.round }),
  },
  [role.MONK]: {
    ask: '僧侣，今晚要守护谁？',
    sound: 'senglv',
    picks: 1,
    among: others,
    does: (town, _seat, picked) => withPlayer(town, picked, { guarded: town.round }),
  },
  [role.IMP]: { ask: '小恶魔，今晚要杀死谁？', sound: 'xiaoemosharen', picks: 1, among: living, does: attack },
  [role.GLUTTON]: {
    ask: '饕餮，今晚想吃谁？请选两名玩家：吃到外来者，才轮到第二名',
    picks: 2,
    among: living,
    does: devour,
  },
  [role.BRAWLER]: {
    ask: '穷奇，今晚要杀死谁？',
    picks: 1,
    among: living,
    does: (town, seat, picked) => (hasRaisedHand(town, picked) ? attack(town, seat, picked) : town),
  },
  [role.SCARLET]: {},
  [role.CORPSE_DRIVER]: { ask: '赶尸人，今晚要叫醒哪名死去的玩家？' },
  [role.RAVENKEEPER]: { ask: '守鸦人，你死了。请选择一名玩家查验', sound: 'shouyaren', picks: 1, learns: roleOfPick },
  [role.UNDERTAKER]: { learns: roleOfExecuted },
  [role.WASHERWOMAN]: { learns: oneOfTwo(TOWNSFOLK) },
  [role.LIBRARIAN]: { learns: oneOfTwo(OUTSIDER, { kind: 'noOutsiders' }) },
  [role.INVESTIGATOR]: { learns: oneOfTwo(MINION) },
  [role.CHEF]: { learns: pairs },
  [role.EMPATH]: { learns: neighbours },
  [role.SEER]: { ask: '占卜师，请选择两名玩家', sound: 'angur', picks: 2, learns: demonAmong },
  [role.BUTLER]: {
    ask: '管家，请选择你的主人',
    sound: 'guanjia',
    picks: 1,
    among: others,
    does: (town, seat, picked) => withPlayer(town, seat, { master: picked }),
  },
  [role.SPY]: { sound: 'jiandie', learns: everybody },
  [role.HUNTER]: { ask: '猎手，你要向谁放箭？', sound: 'lieshou', picks: 1, among: others },
  [role.DREAM_TELLER]: { ask: '说梦人，请选择一名玩家', picks: 1 },
}
export const rulebook: Ability[] = wakings.map(([role, wakes]) => ({ role, wakes, ...turns[role] }))

const byRole = new Map(rulebook.map((ability) => [ability.role, ability]))

/** A role that a player wrote does what a similar one in the book does, as far as anybody can tell. */
const written = remembered((page: RolePage): Ability => {
  const { first, later } = page.own!.wakes
  const like = byRole.get(likeOf(page) ?? 0)
  const picks = picksOf(page)
  return {
    ...like,
    role: page.id,
    wakes: first ? (later ? 'every' : 'first') : later ? 'later' : 'never',
    ask: picks ? `${page.name}，请选择${picks === 1 ? '一' : picks === 2 ? '两' : '三'}名玩家` : undefined,
    sound: undefined,
    ...(picks && { picks }),
  }
})
export function abilityOf(id: number): Ability | undefined {
  const page = byRole.has(id) ? undefined : roleOf(id)
  return page?.own ? written(page) : byRole.get(id)
}
/** Whether a player wrote the role, and only the storyteller knows what comes of it. */
export const isUnread = (id: number) => Boolean(roleOf(id)?.own && !abilityOf(id)!.does && !abilityOf(id)!.learns)

/** Whether a role finds out more with every night: it is the greatest danger to the evil side. */
export function keepsLearning(id: number) {
  const { learns: finds, wakes } = abilityOf(id) ?? {}
  return Boolean(finds) && (wakes === 'every' || wakes === 'later')
}

type Night = 'first' | 'later'
const nightOf = ({ round }: Town): Night => (round === 1 ? 'first' : 'later')
const isUpAt = (night: Night, ability: Ability | undefined) => Boolean(ability && wakesAt(night, ability.wakes))

/** The order of the book, or the one that the author of the edition has set. Whom the author forgot wakes in the end. */
export function orderTonight(town: Town): number[] {
  const night = nightOf(town)
  if (!town.script) return wakingOrder[night]
  return [...new Set([...town.script[night], ...wakingOrder[night], ...town.script.own])].filter((id) => isUpAt(night, abilityOf(id)))
}

/** How the storyteller asks for a choice tonight. Whoever wrote a role may have written that, too. */
export const askTonight = (town: Town, id: number) => roleOf(id)?.own?.hints[nightOf(town)] || abilityOf(id)?.ask

/** Who wakes tonight, in order. The drunk wakes as whoever he believes to be. */
export function wakingSeats(town: Town): number[] {
  const wakes = (seat: number, id: number) => {
    const player = town.players[seat]!
    return player.shown === id && (abilityOf(id)!.wakes === 'dying' ? player.died === town.round : isAlive(player))
  }
  return orderTonight(town).flatMap((id) => seatsOf(town).filter((seat) => wakes(seat, id)))
}

/** Whom somebody can choose for the role they believe in. */
export const choicesOf = (town: Town, seat: number): number[] => (abilityOf(town.players[seat]!.shown)?.among ?? seatsOf)(town, seat)

/** What the night makes of everybody's choices, by seat. */
export const afterNight = <T extends Town>(town: T, choices: Record<number, number[] | undefined>): T =>
  wakingSeats(town).reduce((next, seat) => {
    const { does } = abilityOf(next.players[seat]!.role) ?? {}
    const [picked, second] = choices[seat] ?? []
    return does && picked !== undefined && isSober(next, seat) ? does(next, seat, picked, second) : next
  }, town)

/** What somebody learns tonight, or learned in the first night. */
export function learns(town: Town, seat: number, picks: number[] = []): News | undefined {
  const ability = abilityOf(town.players[seat]!.shown)
  const then = ability?.wakes === 'first' ? { ...town, round: 1 } : town
  return ability?.learns?.(seenBy(then, seat), seat, picks, then)
}

// Cards that work by themselves

const canBeKilled = (town: Town, seat: number) =>
  isAlive(town.players[seat]!) &&
  town.players[seat]!.guarded !== town.round &&
  !(town.players[seat]!.role === role.SOLDIER && isSober(town, seat))

/** The demon kills nobody who is guarded, and no soldier. Somebody else may die for the mayor. */
function attack<T extends Town>(town: T, seat: number, picked: number): T {
  if (!canBeKilled(town, picked)) return town
  const isMayor = town.players[picked]!.role === role.MAYOR && isSober(town, picked)
  const random = dice(town, town.round, 17)
  const [instead = picked] =
    isMayor && random() < 0.5
      ? shuffled(
          living(town).filter((other) => other !== seat && canBeKilled(town, other)),
          random,
        )
      : []
  return withPlayer(town, instead, { died: town.round })
}

/** After an outsider there is room for somebody else. */
function devour<T extends Town>(town: T, seat: number, picked: number, second?: number): T {
  const after = attack(town, seat, picked)
  const isHungry = groupOn(town, picked) === OUTSIDER && !isAlive(after.players[picked]!)
  return isHungry && second !== undefined ? attack(after, seat, second) : after
}

/** On the day before this night. */
const hasRaisedHand = ({ votes, round }: Town, seat: number) =>
  votes.some((day) => day.round === round - 1 && day.voteData.some(({ list }) => list.voteTrue.includes(seat)))

/** Who follows a demon that died: a minion whom it left its place, or who waited for it. */
export function heir(town: Town): number | undefined {
  if (living(town).some((seat) => groupOn(town, seat) === DEMON)) return undefined
  const scarlet = holder(town, role.SCARLET)
  // The dead demon was the fifth.
  if (scarlet !== undefined && living(town).length >= 4 && isSober(town, scarlet)) return scarlet
  return isNight(town) ? living(town).find((seat) => groupOn(town, seat) === MINION) : undefined
}

/** Whether somebody falls at once for naming another: so does a townsfolk who names a virgin first. */
export const isPunished = (town: Town, from: number, to: number) =>
  town.players[to]!.role === role.VIRGIN && !town.players[to]!.spent && isSober(town, to) && groupOn(town, from) === TOWNSFOLK

/** Whether a shot kills: only that of a hunter does, and only a demon. */
export const hits = (town: Town, seat: number, picked: number) =>
  town.players[seat]!.role === role.HUNTER && isSober(town, seat) && groupOn(town, picked) === DEMON
