import { roundTitle } from '../../../protocol/games/drovask'
import { called } from '../record'
import { announce, isNight, type Player, seatsOf, type Town } from './town'

/** How nights and days begin, whoever tells the story. Nights have odd rounds and days even ones; the cards belong to the first night. */

const forAll = <T extends Town>(state: T, change: Partial<Player>): T => ({
  ...state,
  players: Object.fromEntries(Object.entries(state.players).map(([seat, player]) => [seat, { ...player, ...change }])),
})

export function beginNight<T extends Town>(state: T): T {
  const round = isNight(state) ? state.round : state.round + 1
  return announce({ ...forAll(state, { master: undefined }), round, nomination: undefined }, `${roundTitle(round)}：天黑了，请闭眼`)
}

/** Begins a day: who died in the night is found. */
export function beginDay<T extends Town>(state: T): T {
  const dead = seatsOf(state).filter((seat) => state.players[seat]!.died === state.round)
  const round = state.round + 1
  const lost = dead.length ? `昨晚${dead.map(called).join('、')}死亡` : '昨晚是平安夜'
  return announce({ ...forAll(state, { nominated: undefined, accused: undefined }), round }, `${roundTitle(round)}：天亮了，${lost}`)
}
