import { numberIn, Refusal } from '../../api'
import { chosenRoles } from '../../catalogue/chosen'
import { readFields } from '../../json'
import type { Given, Moment } from '../game'
import { called } from '../record'
import { afterNight } from '../town/rulebook'
import { announce, isAlive, isNight, keepChoice, keepInStory, living, type Player, STORYTELLER, turnInto, withPlayer } from '../town/town'
import type { ToldTown } from './state'

/** What the storyteller notes about players: who died or was executed, who is somebody else now, and who has no vote. */

export function playerOn(state: ToldTown, text: string | undefined): [seat: number, player: Player] {
  const seat = numberIn(text)
  const player = state.players[seat]
  if (!player) throw new Refusal('请选择一名玩家')
  return [seat, player]
}

/** 1 sets a mark, 2 takes it back. */
export function isSet(type: string | undefined) {
  if (type !== '1' && type !== '2') throw new Refusal('操作有误')
  return type === '1'
}

export function execute(state: ToldTown, _seat: number, { ySeqId, type }: Given): ToldTown {
  const [seat, player] = playerOn(state, ySeqId)
  if (isSet(type)) {
    if (player.executed !== undefined) return state
    return announce(withPlayer(state, seat, { executed: state.round, died: player.died ?? state.round }), `${called(seat)}被处决`)
  }
  if (player.executed === undefined) return state
  // Whoever died by it lives again.
  const died = player.died === player.executed ? undefined : player.died
  return announce(withPlayer(state, seat, { executed: undefined, died }), `${called(seat)}的处决被撤销`)
}

/** Marks somebody as dead or alive. A death at night stays between the storyteller and the demon until morning. */
export function kill(state: ToldTown, _seat: number, { ySeqId, type }: Given): ToldTown {
  const [seat, player] = playerOn(state, ySeqId)
  const dies = isSet(type)
  if (dies !== isAlive(player)) return state
  const next = withPlayer(state, seat, dies ? { died: state.round } : { died: undefined, hasVote: true })
  return (isNight(state) ? keepInStory : announce)(next, `${called(seat)}${dies ? '死亡' : '复活'}`)
}

/** Lets come true what everybody chose, by the book and all at once. */
export function settle(state: ToldTown, _seat: number, { choices = '' }: Given): ToldTown {
  if (state.settled === state.round) return state
  const chosen = Object.fromEntries(
    Object.entries(readFields(choices)).map(([seat, picks]) => [
      seat,
      Array.isArray(picks) ? picks.map(Number).filter((picked) => state.players[picked]) : [],
    ]),
  )
  const told = Object.entries(chosen).reduce(
    (next, [seat, picked]) => (picked.length && state.players[Number(seat)] ? keepChoice(next, Number(seat), picked) : next),
    state,
  )
  const after = afterNight({ ...told, settled: state.round }, chosen)
  const dead = living(state).filter((seat) => !isAlive(after.players[seat]!))
  return dead.reduce((next, seat) => keepInStory(next, `${called(seat)}死亡`), after)
}

/** Makes somebody take over from a dead demon. */
export function become(state: ToldTown, _seat: number, { ySeqId, role }: Given, { options }: Moment): ToldTown {
  const [seat] = playerOn(state, ySeqId)
  const page = chosenRoles(options).find(({ id }) => id === numberIn(role))
  if (!page) throw new Refusal('没有这个角色')
  const next = keepInStory(turnInto(state, seat, page.id), `${called(seat)}成为${page.name}`)
  // Nobody else hears of it.
  return { ...next, whispers: [{ from: STORYTELLER, to: seat, text: `你现在是${page.name}了` }] }
}

export function stopVote(state: ToldTown, _seat: number, { ySeqId, type }: Given): ToldTown {
  const [seat] = playerOn(state, ySeqId)
  return withPlayer(state, seat, { hasVote: !isSet(type) })
}
