import { setPriority } from 'node:os'
import { GOOD_WON } from '../../protocol/games/korvane'
import { phase as liarPhase } from '../../protocol/games/liar'
import { roomKinds } from '../../protocol/rooms'
import { isEvilGroup, roleOf } from '../../service/catalogue/roles'
import { dice } from '../../service/games/chance'
import { games } from '../../service/games'
import { storyteller } from '../../service/games/storyteller'
import type { Game, GameState } from '../../service/games/game'
import type { Korvane } from '../../service/games/korvane/state'
import { liar } from '../../service/games/liar'
import type { Liar, Play } from '../../service/games/liar/state'
import { crier, korvaneInsiders, townInsiders } from '../unit/insider'
import { playOut } from '../unit/playout'
import { recipes } from '../unit/recipes'
import { quick } from '../../service/games/quick'
import { isTrue } from '../../service/games/town/news'
import { bane, livingNeighbour } from '../../service/games/town/insight'
import { newsIn, selfNamed } from '../../service/games/town/robots/listening'
import { temperOf } from '../../service/games/town/robots/tempers'
import { RECLUSE, SPY } from '../../service/games/town/roles'
import { isSober, seatsOf, STORYTELLER, type Town } from '../../service/games/town/town'
import type { Counts } from './robots'

/** A share of the games that robots play among themselves, in a process of its own. It tells how often something was so, and of how many. */

const { GAMES = '', PART = '0', PARTS = '1' } = process.env
setPriority(10)

const counts: Counts = {}
function count(isSo: boolean | number, ...what: (string | number)[]) {
  const [sum, all] = counts[what.join('|')] ?? [0, 0]
  counts[what.join('|')] = [sum + Number(isSo), all + 1]
}

/** Whether somebody sober was told what can't be. Disguises may fool them, and a seer is always wrong about one player. */
function contradicts(town: Town, seat: number, text: string): boolean | undefined {
  if (!isSober(town, seat) || seatsOf(town).some((other) => [RECLUSE, SPY].includes(town.players[other]!.role))) return undefined
  const news = newsIn(text, {
    role: town.players[seat]!.shown,
    neighbours: () => [...new Set([livingNeighbour(town, seat, -1), livingNeighbour(town, seat, 1)])].filter((other) => other !== seat),
  })
  if (!news) return undefined
  return !isTrue(news, town) && !(news.kind === 'demon' && news.found && news.seats.includes(bane(town, seat)!))
}

/** Robots with a head for it, and those who go by their feelings. */
const wits = (wit: number) => (wit >= 0.8 ? 'thinks' : wit <= 0.35 ? 'feels' : undefined)

function playTown<State extends GameState & Town>(name: string, game: Game<State>, players: number, more: number[], random: () => number) {
  let town: State | undefined
  const claims = new Map<number, number>()
  const end = playOut(
    game,
    [...Array(players).keys(), ...more],
    random,
    (state) => (town = state),
    (from, text, to) => {
      const role = to === undefined && selfNamed(text)?.role
      if (role && !claims.has(from)) claims.set(from, role)
      const isWrong = to !== undefined && to in town!.players && !(from in town!.players) ? contradicts(town!, to, text) : undefined
      if (isWrong !== undefined) count(isWrong, name, 'contradicts')
    },
  )
  const { endings, counts: isPlayed } = game.outcome!(end)
  // Now and then a story ends before anybody has voted, and nobody wins it.
  if (!isPlayed) return
  count(endings[0]!.won === endings[0]!.good, name, 'good wins', players)
  for (const [seat, role] of claims) count(isEvilGroup(roleOf(end.players[seat]!.role)!.group), name, 'lies', roleOf(role)!.name)
  for (const seat of seatsOf(end)) {
    const kind = wits(temperOf(end, seat).wit)
    if (kind) count(endings[seat]!.won!, name, endings[seat]!.good ? 'good' : 'evil', kind)
  }
}

/** What it changes when somebody good knows the demon. */
function playInsider(players: number, at: number) {
  for (const [words, game] of Object.entries(townInsiders)) {
    const { endings } = game.outcome!(playOut(game, [...Array(players).keys(), STORYTELLER], dice({ seed: at }, players, 6)))
    count(endings[0]!.won === endings[0]!.good, 'Drovask, a robot tells the story', 'insider', words)
  }
}

/** The rooms of Korvane in which robots can speak. */
const korvanes = { '0_1': 'Korvane, aloud', '0_3': 'Korvane, in writing', '1_1': 'Korvane with Lancelots' } as const

function playKorvane(kind: keyof typeof korvanes, players: number, at: number) {
  const name = korvanes[kind]
  const end = playOut(games[kind] as Game<Korvane>, [...Array(players).keys()], dice({ seed: at }, players, 3))
  count(end.result === GOOD_WON, name, 'good side', players)
  count(end.missions[0]!.proposals.length, name, 'teams', players)
  // Who writes needs no turns: such games are as short as people write.
  if (!roomKinds[kind].silent) count(end.since / 60_000, name, 'minutes', players)
}

/** What it changes when somebody good knows who is evil. */
function playCrier(players: number, at: number) {
  for (const [words, game] of Object.entries(korvaneInsiders)) {
    const end = playOut(game, [...Array(players).keys()], dice({ seed: at }, players, 3))
    count(end.result === GOOD_WON, 'Korvane', 'insider', words)
    const picks = Object.values(end.picks).map(({ target }) => target)
    if (picks.length) count(picks.includes(crier(end)), 'Korvane', 'struck', words)
  }
}

/** Which play of somebody in this round it is. */
const nth = ({ plays }: Liar, play: Play) =>
  `card ${plays.slice(0, plays.indexOf(play) + 1).filter(({ seat }) => seat === play.seat).length}`

/** Counts the last play that was let pass, or the one that is doubted. */
function countDoubts(state: Liar) {
  const isDoubted = state.status === liarPhase.challenge
  const play = isDoubted ? state.plays.at(-1) : state.status === liarPhase.turns ? state.plays.at(-2) : undefined
  if (play) count(isDoubted, "The liar's cards", 'doubted', nth(state, play))
}

function playLiar(at: number) {
  const { endings } = liar.outcome!(playOut(liar, [0, 1, 2, 3], dice({ seed: at }, 4), countDoubts))
  for (const [seat, { won }] of Object.entries(endings)) count(won!, "The liar's cards", 'wins', `seat ${Number(seat) + 1}`)
  for (const { name, game } of recipes) {
    const end = playOut(game, [0, 1, 2, 3], dice({ seed: at }, 5))
    count(game.outcome!(end).endings[0]!.won!, "The liar's cards", 'recipes', name)
  }
}

/** Other games take so little time that so many are played for each of Drovask. */
const SHORT = 3

const sizes = (least: number, most: number) => Array.from({ length: most - least + 1 }, (_, at) => least + at)
for (let at = Number(PART); at < Number(GAMES); at += Number(PARTS)) {
  for (const players of sizes(5, 12)) {
    playTown('Drovask, a robot tells the story', storyteller, players, [STORYTELLER], dice({ seed: at }, players, 1))
    playTown('Drovask, the quick room', quick, players, [], dice({ seed: at }, players, 2))
    if (players > 6 && players < 11) playInsider(players, at)
  }
  for (let time = 0; time < SHORT; time++) {
    for (const kind of Object.keys(korvanes) as (keyof typeof korvanes)[]) {
      const { min, max } = roomKinds[kind].players
      for (const players of sizes(min, max)) playKorvane(kind, players, at + time / SHORT)
    }
    for (const players of sizes(5, 10)) playCrier(players, at + time / SHORT)
    playLiar(at + time / SHORT)
  }
}
process.send!(counts)
