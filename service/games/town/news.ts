import { DEMON, OUTSIDER } from '../../catalogue/roles'
import { called } from '../record'
import { groupOn, isEvil, nameOf, seatsOf, type Town } from './town'

/**
 * What a night tells somebody, as facts: robots can reason with them, phones and storytellers get them in words.
 * Poisoned and drunk people have news too, which need not be true.
 */
export type News =
  /** One of these players holds this role; a single one holds it for sure. */
  | { kind: 'role'; seats: number[]; role: number }
  | { kind: 'noOutsiders' }
  /** So many pairs of evil players sit side by side. */
  | { kind: 'pairs'; count: number }
  /** So many of these players, the living neighbours, are evil. */
  | { kind: 'neighbours'; seats: number[]; count: number }
  /** Whether one of these players looks like a demon. */
  | { kind: 'demon'; seats: number[]; found: boolean }
  /** The whole truth, by seat. */
  | { kind: 'cards'; roles: Record<number, number> }

type Kind = News['kind']
type Of<K extends Kind> = Extract<News, { kind: K }>

const list = (seats: number[]) => seats.map(called).join('和')
const evilOf = (town: Town, seats: number[]) => seats.filter((seat) => isEvil(town.players[seat]!))

/** How many evil players have an evil one on their right; the last seat is beside the first. */
export function evilPairs(town: Town) {
  const seats = seatsOf(town)
  return evilOf(town, seats).filter((seat) => isEvil(town.players[seats[(seats.indexOf(seat) + 1) % seats.length]!]!)).length
}

const kinds: { [K in Kind]: { words(news: Of<K>): string; isTrue(news: Of<K>, town: Town): boolean } } = {
  role: {
    words: ({ seats, role }) => (seats.length > 1 ? `${list(seats)}当中有一位${nameOf(role)}` : `${list(seats)}是${nameOf(role)}`),
    isTrue: ({ seats, role }, { players }) => seats.some((seat) => players[seat]!.role === role),
  },
  noOutsiders: {
    words: () => '场上没有外来者',
    isTrue: (_news, town) => !seatsOf(town).some((seat) => groupOn(town, seat) === OUTSIDER),
  },
  pairs: {
    words: ({ count }) => `有${count}对邪恶玩家坐在一起`,
    isTrue: ({ count }, town) => evilPairs(town) === count,
  },
  neighbours: {
    words: ({ count }) => `你的存活邻座里有${count}名邪恶玩家`,
    isTrue: ({ seats, count }, town) => evilOf(town, seats).length === count,
  },
  demon: {
    words: ({ seats, found }) => `${list(seats)}当中${found ? '有' : '没有'}恶魔`,
    isTrue: ({ seats, found }, town) => seats.some((seat) => groupOn(town, seat) === DEMON) === found,
  },
  cards: {
    words: ({ roles }) =>
      Object.entries(roles)
        .map(([seat, role]) => `${Number(seat) + 1}${nameOf(role)}`)
        .join(' '),
    isTrue: ({ roles }, { players }) => Object.entries(roles).every(([seat, role]) => players[Number(seat)]!.role === role),
  },
}

const kindOf = <K extends Kind>(news: Of<K>) => kinds[news.kind as K]

export const inWords = (news: News): string => kindOf(news).words(news as never)
/** Whether the news would be true if the cards lay like this. */
export const isTrue = (news: News, town: Town): boolean => kindOf(news).isTrue(news as never, town)
