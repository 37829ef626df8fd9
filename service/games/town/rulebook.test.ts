/*
 * Checks the rules of nights, news, succession and victory on small towns built by hand, and on a
 * run of randomly drawn ones. A helper turns a list of roles into a town, where a role's place in
 * the list is its seat. Choices go through afterNight, and the tests read from the town it returns
 * who died, who wakes and what they learn. Where chance decides, a test sweeps the seed and
 * gathers the outcomes.
 */
import { describe, expect, it } from 'vitest'
import { roles } from '../../catalogue/roles'
import { draw } from './counts'
import { winner } from './verdict'
import { bane } from './insight'
import { inWords, isTrue } from './news'
import {
  BRAWLER,
  BUTLER,
  CHEF,
  DRUNK,
  EMPATH,
  GLUTTON,
  IMP,
  INVESTIGATOR,
  MAYOR,
  MONK,
  POISONER,
  RAVENKEEPER,
  RECLUSE,
  SAINT,
  SCARLET,
  SEER,
  SOLDIER,
  SPY,
  UNDERTAKER,
} from './roles'
import { afterNight, heir, learns, wakingSeats } from './rulebook'
import { isAlive, living, type Player, seatsOf, type Town } from './town'

/** A town where seat after seat holds these roles. */
function town(cards: number[], round: number, change: Record<number, Partial<Player>> = {}): Town {
  // The change is spread last so that it can part role from shown: with role set to DRUNK, shown
  // still names the card from the list.
  const players = Object.fromEntries(cards.map((role, seat) => [seat, { role, shown: role, hasVote: true, ...change[seat] }]))
  return { status: 0, since: 0, until: 0, seed: 0.5, round, players, votes: [], story: [] }
}

/** Who dies when the demon on the first seat chooses these. */
const killed = (state: Town, picks: number[]) => seatsOf(state).filter((seat) => !isAlive(afterNight(state, { 0: picks }).players[seat]!))

describe('the night', () => {
  const cards = [IMP, POISONER, MONK, SOLDIER, CHEF, SAINT]
  // Choices are keyed by the chooser's seat. The outcomes need the poisoner to act before the
  // monk, and the monk before the demon: in the third row seat 2 gets poisoned in round 3, is no
  // longer sober, its guarding is skipped, and the chef on seat 4 dies.
  it.each([
    ['the demon kills whom it chooses', { 0: [4] }, [4]],
    ['nobody dies whom the monk guards', { 0: [4], 2: [4] }, []],
    ['a poisoned monk guards nobody', { 0: [4], 1: [2], 2: [4] }, [4]],
    ['a soldier lives', { 0: [3] }, []],
    ['a poisoned soldier dies', { 0: [3], 1: [3] }, [3]],
    ['a poisoned demon kills nobody', { 0: [4], 1: [0] }, []],
    ['who chooses nobody does nothing', {}, []],
  ])('%s', (_what, choices, dead) => {
    const next = afterNight(town(cards, 3), choices)
    expect(seatsOf(next).filter((seat) => !isAlive(next.players[seat]!))).toEqual(dead)
  })

  it('feeds other demons by their own cards', () => {
    const glutton = town([GLUTTON, POISONER, MONK, CHEF, SAINT], 3)
    // The saint on seat 4 is an outsider, so its death opens the second choice, seat 3. With the
    // chef chosen first, the saint is spared.
    expect([killed(glutton, [4, 3]), killed(glutton, [3, 4])]).toEqual([[3, 4], [3]])
    const vote = { beVoteSeqId: 0, list: { voteTrue: [3], voteFalse: [2, 4] } }
    // The vote belongs to round 2, the day right before night 3. Seat 3 raised a hand and can be
    // killed; seat 2 voted against and lives.
    const brawler = { ...town([BRAWLER, POISONER, MONK, CHEF, SAINT], 3), votes: [{ round: 2, roundTitle: '', voteData: [vote] }] }
    expect([killed(brawler, [3]), killed(brawler, [2])]).toEqual([[3], []])
  })

  it('lets somebody else die for the mayor now and then, but never who can not be killed', () => {
    const dead = new Set<number>()
    for (let seed = 0; seed < 1; seed += 0.01) {
      // The soldier cannot be killed and the monk guards the chef, which leaves the monk or the
      // mayor, who stays among the candidates even when the death is passed on.
      const next = afterNight({ ...town([IMP, MAYOR, SOLDIER, CHEF, MONK], 3), seed }, { 0: [1], 4: [3] })
      for (const seat of seatsOf(next)) if (!isAlive(next.players[seat]!)) dead.add(seat)
    }
    expect([...dead].sort()).toEqual([1, 4])
  })

  it('wakes a ravenkeeper who dies, and nobody else who is dead', () => {
    // The ravenkeeper wakes because its death bears the current round, 3. The empath would have to
    // be alive.
    const next = afterNight(town([IMP, RAVENKEEPER, EMPATH, CHEF], 3, { 2: { died: 1 } }), { 0: [1] })
    expect(wakingSeats(next)).toEqual([0, 1])
    expect(learns(next, 1, [0])).toEqual({ kind: 'role', seats: [0], role: IMP })
  })

  it('gives a dead demon an heir', () => {
    expect(heir(town([IMP, POISONER, CHEF, MONK], 3, { 0: { died: 3 } }))).toBe(1)
    // By day only a sober scarlet inherits, and only with four still living: five cards leave four
    // here, while four cards leave three in the next case.
    expect(heir(town([IMP, SCARLET, CHEF, MONK, SAINT], 2, { 0: { died: 2 } }))).toBe(1)
    expect(heir(town([IMP, SCARLET, CHEF, MONK], 2, { 0: { died: 2 } }))).toBeUndefined()
    expect(heir(town([IMP, POISONER, CHEF, MONK, SAINT], 2, { 0: { died: 2 } }))).toBeUndefined()
  })
})

it('tells sober people the truth, whatever the cards are', () => {
  for (let time = 0; time < 400; time++) {
    // These roles are left out because a drunk is not sober, and a recluse or spy may be taken for
    // somebody else, so honest news could be false.
    const cards = draw(
      5 + (time % 8),
      roles.filter(({ id }) => id !== RECLUSE && id !== SPY && id !== DRUNK),
      Math.random,
    )!.map(({ id }) => id)
    const seats = [...cards.keys()]
    for (const round of [1, 3]) {
      const now = { ...town(cards, round, round > 1 ? { 2: { died: 2, executed: 2 } } : {}), seed: Math.random() }
      for (const seat of wakingSeats(now)) {
        const others = seats.filter((other) => other !== seat && other !== bane(now, seat))
        const news = learns(now, seat, others.slice(0, 2))
        // The wording stands on both sides so that a failure shows which news was false.
        if (news) expect([inWords(news), isTrue(news, now)]).toEqual([inWords(news), true])
      }
    }
  }
})

/** What a dead ravenkeeper on the first seat hears about a seat, in many towns. */
const seen = (cards: number[], picked: number) =>
  new Set(
    Array.from({ length: 60 }, (_, at) => {
      const news = learns({ ...town(cards, 3, { 0: { died: 3 } }), seed: at / 60 }, 0, [picked])
      return news?.kind === 'role' ? news.role : 0
    }),
  )

it('may take the recluse for somebody evil and the spy for somebody good', () => {
  const cards = [RAVENKEEPER, RECLUSE, SPY, IMP, CHEF]
  expect([...seen(cards, 1)].sort()).toEqual([IMP, SPY, RECLUSE].sort())
  expect(seen(cards, 2)).toContain(CHEF)
  expect([...seen(cards, 4)]).toEqual([CHEF])
})

it('disguises nobody from the spy, and leaves no investigator without news of the only minion', () => {
  const cards = [INVESTIGATOR, RECLUSE, SPY, IMP, CHEF]
  for (let seed = 0; seed < 1; seed += 0.02) {
    const tonight = { ...town(cards, 1), seed }
    expect(learns(tonight, 2)).toEqual({ kind: 'cards', roles: { ...cards } })
    expect(learns(tonight, 0)).toMatchObject({ kind: 'role', seats: expect.any(Array) })
  }
})

it('finds poisoned and drunk people something to hear as well', () => {
  const cards = [INVESTIGATOR, IMP, POISONER, CHEF, BUTLER, UNDERTAKER, SEER]
  // The news is judged against the town without the change, so poison or drink alters only what is
  // told.
  const told = (change: Partial<Player>) =>
    new Set(Array.from({ length: 40 }, (_, at) => isTrue(learns({ ...town(cards, 1, { 0: change }), seed: at / 40 }, 0)!, town(cards, 1))))
  expect([...told({})]).toEqual([true])
  // False news may be true by luck, so one false piece among 40 seeds is enough.
  expect(told({ poisoned: 1 })).toContain(false)
  expect(told({ role: DRUNK })).toContain(false)
})

// The last two columns are whether the day was quiet and who wins, 1 for evil and 2 for good.
// Poison from night 1 still works on day 2, because 1 is not below 2 - 1.
it.each([
  ['nobody yet', [IMP, CHEF, MONK, MAYOR], {}, false, undefined],
  ['evil when two are left', [IMP, CHEF, MONK], { 1: { died: 3 } }, false, 1],
  ['good when the demon is dead', [IMP, CHEF, MONK], { 0: { died: 2 } }, false, 2],
  ['evil when the saint is executed', [IMP, SAINT, MONK, CHEF], { 1: { died: 2, executed: 2 } }, false, 1],
  ['nobody when a poisoned saint is', [IMP, SAINT, MONK, CHEF], { 1: { died: 2, executed: 2, poisoned: 1 } }, false, undefined],
  ['good when a mayor sees a quiet day among three', [IMP, MAYOR, MONK], {}, true, 2],
  ['nobody without such a day', [IMP, MAYOR, MONK], {}, false, undefined],
  ['nobody when the mayor is poisoned', [IMP, MAYOR, MONK], { 1: { poisoned: 1 } }, true, undefined],
])('lets %s win', (_who, cards, change, isQuiet, expected) => {
  const day = town(cards, 2, change)
  expect(living(day).length).toBeGreaterThan(1)
  expect(winner(day, isQuiet)).toBe(expected)
})
