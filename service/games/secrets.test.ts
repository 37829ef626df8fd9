import { expect, it } from 'vitest'
import '../operations'
import { phase } from '../../protocol/games/korvane'
import { party } from './storyteller'
import type { Game, GameState } from './game'
import { korvane } from './korvane'
import type { Variant } from './korvane/rulebook'
import { known, type Korvane, lookedAt, mission, wasEvil, withMission } from './korvane/state'
import { playOut } from '../../tests/unit/playout'
import { quick } from './quick'
import { SCARLET, SOLDIER } from './town/roles'
import { isEvil, STORYTELLER, type Town, withPlayer } from './town/town'

/** What somebody may not know changes nothing of what they see: robots play whole games, and the secrets of others are swapped all the way. */

const WATCHER = -1

function swap<T>(all: Record<number, T>, one: number, other: number): Record<number, T> {
  return { ...all, [one]: all[other]!, [other]: all[one]! }
}

/** `others` are the same games with other secrets, as far as this viewer can tell. */
function expectNoLeak<State extends GameState>(game: Game<State>, seats: number[], others: (state: State, viewer: number) => State[]) {
  let compared = 0
  const phases = new Set<number>()
  const look = (state: State) => {
    // Everybody can look at any moment; comparing the first of each phase and a few others is enough.
    const isCompared = !phases.has(state.status) || Math.random() < 0.1
    phases.add(state.status)
    const now = { now: state.since, after: (seconds: number) => state.since + seconds, random: () => 0.5, options: {} }
    const next = isCompared ? game.tick(state, now) : state
    for (const viewer of [...seats, WATCHER]) {
      const seen = JSON.stringify(game.view(state, viewer, now))
      for (const other of isCompared ? others(state, viewer) : []) {
        compared++
        expect(JSON.stringify(game.view(other, viewer, now))).toBe(seen)
        // What comes next may follow from the cards, but not how long it lasts.
        const { status, until } = game.tick(other, now)
        if (status === next.status) expect([status, until]).toEqual([status, next.until])
      }
    }
  }
  playOut(game, seats, Math.random, look)
  // A short game may be over before anybody has looked.
  if (!compared) expectNoLeak(game, seats, others)
}

const pairs = (seats: number[]) => seats.flatMap((one, at) => seats.slice(at + 1).map((other) => [one, other] as const))

it.each<[Variant, number]>([
  [{ talk: 'turns', sword: true, lancelots: true }, 8],
  [{ talk: 'text' }, 7],
  [{ talk: 'table' }, 6],
])('Korvane keeps roles and cards: %o', (variant, players) => {
  expectNoLeak<Korvane>(korvane(variant), [...Array(players).keys()], (state, viewer) => {
    if (state.status < phase.team || state.status >= phase.plot) return []
    const sight = (of: Korvane) =>
      JSON.stringify(viewer === WATCHER ? {} : [known(of, viewer), lookedAt(of, viewer) !== undefined && wasEvil(of, viewer)])
    // The goddess has looked at one of them.
    const strangers = state.seats.filter((seat) => seat !== viewer && !(state.status === phase.checked && seat === state.goddess.at(-1)))
    const dealt = pairs(strangers).map(([one, other]) => ({ ...state, roles: swap(state.roles, one, other) }))
    const { cards, succeeded } = mission(state)
    const turned = Object.fromEntries(Object.entries(cards).map(([seat, card]) => [seat, Number(seat) === viewer ? card : !card]))
    return [
      ...dealt.filter((other) => sight(other) === sight(state)),
      ...(succeeded === undefined ? [withMission(state, { cards: turned })] : []),
    ]
  })
})

it.each<[string, Game<Town>, number[]]>([
  ['a story', party as Game<Town>, [STORYTELLER]],
  ['the quick room', quick as Game<Town>, []],
])('%s keeps its cards and what the night does', (_name, game, leader) => {
  expectNoLeak<Town>(game, [...Array(8).keys(), ...leader], (state, viewer) => {
    if (!state.round || state.status === game.over || viewer === STORYTELLER) return []
    const seats = Object.keys(state.players)
      .map(Number)
      .filter((seat) => seat !== viewer)
    const knowsEvil = viewer !== WATCHER && isEvil(state.players[viewer]!)
    const strangers = seats.filter((seat) => !(knowsEvil && isEvil(state.players[seat]!)))
    const cards = (one: number, other: number) => {
      const [{ role, shown }, before] = [state.players[other]!, state.players[one]!]
      return {
        ...state.players,
        [one]: { ...before, role, shown },
        [other]: { ...state.players[other]!, role: before.role, shown: before.shown },
      }
    }
    const dealt = pairs(strangers).map(([one, other]) => ({ ...state, players: cards(one, other) }))
    // Cards of the same side that may not even play.
    const others = strangers.map((seat) => {
      const role = isEvil(state.players[seat]!) ? SCARLET : SOLDIER
      return withPlayer(state, seat, { role, shown: role })
    })
    return [
      ...dealt,
      ...others,
      ...seats.map((seat) => ({
        ...state,
        players: { ...state.players, [seat]: { ...state.players[seat]!, poisoned: state.round, guarded: state.round } },
      })),
    ]
  })
})
