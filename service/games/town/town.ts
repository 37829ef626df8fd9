import { lineTypes } from '../../../protocol/lines'
import type { VoteRecord } from '../../../protocol/status'
import { isEvilGroup, roleOf } from '../../catalogue/roles'
import type { GameState } from '../game'
import { called, type NewLine } from '../record'
import { DRUNK } from './roles'

/** One player of the story. What a night does to them shows by day. */
export interface Player {
  role: number
  /** The card that was dealt, once the player is somebody else. */
  dealt?: number
  /** What the player believes to be; differs for the drunk alone. */
  shown: number
  /** The rounds in which the player died and was executed. */
  died?: number
  executed?: number
  /** The living vote as they like, the dead once more. */
  hasVote: boolean
  /** Today: has nominated, and has been nominated. */
  nominated?: boolean
  accused?: boolean
  /** The night in which somebody poisoned or guarded the player. */
  poisoned?: number
  guarded?: number
  /** Whom the butler serves since last night. */
  master?: number
  /** An ability that works once is gone. */
  spent?: true
  /** Everybody has seen that the card is good. */
  proven?: true
}

/** What all games of Drovask share: a town of players with a card each, its nights and its votes. */
export interface Town extends GameState {
  /** What chance in this story goes by, from 0 up to 1. */
  seed: number
  /** By seat number. */
  players: Record<number, Player>
  /** Where a player made the edition: the roles in it that stand in no book, and its own order of waking. */
  script?: { own: number[]; first: number[]; later: number[] }
  /** The newest nomination of today. */
  nomination?: { from: number; to: number }
  votes: VoteRecord[]
  /** What happened, secrets included, for whoever reads it afterwards. */
  story: { round: number; text: string }[]
  /** 1 evil won, 2 good won, 3 nobody. */
  result?: number
}

/** The storyteller's seat. */
export const STORYTELLER = 15

export const isNight = ({ round }: Pick<GameState, 'round'>) => round % 2 === 1
export const isAlive = ({ died }: Player) => died === undefined
export const groupOn = ({ players }: Town, seat: number) => roleOf(players[seat]!.role)?.group
export const isEvil = ({ role }: Player) => {
  const page = roleOf(role)
  return Boolean(page && isEvilGroup(page.group))
}

export const seatsOf = ({ players }: Pick<Town, 'players'>) => Object.keys(players).map(Number)
export const living = (town: Town) => seatsOf(town).filter((seat) => isAlive(town.players[seat]!))
/** Whoever lives and holds this card. */
export const holder = (town: Town, role: number) => living(town).find((seat) => town.players[seat]!.role === role)

/** Whether a player's ability works. Poison lasts for a night and the day after it; the drunk never gets sober. */
export function isSober(town: Town, seat: number) {
  const { role, poisoned } = town.players[seat]!
  return role !== DRUNK && (poisoned === undefined || poisoned < town.round - (isNight(town) ? 0 : 1))
}

export const nameOf = (role: number) => roleOf(role)?.name ?? ''

export const withPlayer = <T extends Town>(town: T, seat: number, change: Partial<Player>): T => ({
  ...town,
  players: { ...town.players, [seat]: { ...town.players[seat]!, ...change } },
})

/** Gives a player another role from now on. The card that was dealt stays known. */
export const turnInto = <T extends Town>(town: T, seat: number, role: number): T => {
  const { role: before, dealt = before } = town.players[seat]!
  return withPlayer(town, seat, { role, shown: role, dealt })
}

/** More than anybody tells. All of it is written down with every move. */
const LONGEST = 500
/** Notes something in the story, which is read at the end of the game. */
export const keepInStory = <T extends Town>(town: T, text: string): T => ({
  ...town,
  story: [...town.story.slice(1 - LONGEST), { round: town.round, text }],
})

/** Notes in the story what a night was for somebody: whom they chose, and what they were told. */
export const keepChoice = <T extends Town>(town: T, seat: number, picked: number[]) =>
  keepInStory(town, `${called(seat)}${nameOf(town.players[seat]!.shown)}选择了${picked.map(called).join('和')}`)
export const keepNews = <T extends Town>(town: T, seat: number, text: string) => keepInStory(town, `${called(seat)}得知：${text}`)

export const addLine = <T extends Town>(town: T, line: NewLine): T => ({ ...town, lines: [...(town.lines ?? []), line] })

/** Tells something to everybody at once, and notes it in the story. */
export const announce = <T extends Town>(town: T, content: string) =>
  addLine(keepInStory(town, content), { mType: lineTypes.event, content })
