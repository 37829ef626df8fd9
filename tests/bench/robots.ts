import { isEvil, roleOf } from '../../service/catalogue/roles'
import { dice } from '../../service/games/chance'
import { dravel } from '../../service/games/dravel'
import type { Game, Phase } from '../../service/games/game'
import { playOut } from '../../service/games/playout'
import { quick } from '../../service/games/quick'
import { selfNamed } from '../../service/games/town/robots/listening'
import { temperOf } from '../../service/games/town/robots/tempers'
import { seatsOf, STORYTELLER, type Town } from '../../service/games/town/town'

const STORIES = 300
const GOOD_WON = 2
const share = (part: number, all: number) => (all ? Math.round((100 * part) / all) : 0)
const winning = (towns: boolean[]) => share(towns.filter(Boolean).length, towns.length)

/** How fair robots play Drovask among themselves: who wins, what a claimed role gives away, and whether reasoning pays. */
function fairness<State extends Phase & Town>(name: string, game: Game<State>, more: number[]): string {
  const won: number[] = []
  const claims = new Map<number, { evil: number; all: number }>()
  const [dull, sharp]: [boolean[], boolean[]] = [[], []]
  for (let players = 5; players <= 12; players++) {
    let wins = 0
    const towns: { wit: number; isWon: boolean }[] = []
    for (let story = 0; story < STORIES; story++) {
      const random = dice({ seed: players + story / STORIES })
      const said = new Map<number, number>()
      const end = playOut(game, [...Array(players).keys(), ...more], random, undefined, (seat, text) => {
        const role = selfNamed(text)?.role
        if (role && !said.has(seat)) said.set(seat, role)
      })
      const isWon = end.result === GOOD_WON
      wins += Number(isWon)
      for (const [seat, role] of said) {
        const claim = claims.get(role) ?? { evil: 0, all: 0 }
        claims.set(role, { evil: claim.evil + Number(isEvil(roleOf(end.players[seat]!.role)!.group)), all: claim.all + 1 })
      }
      const good = seatsOf(end).filter((seat) => !isEvil(roleOf(end.players[seat]!.role)!.group))
      towns.push({ wit: good.reduce((sum, seat) => sum + temperOf(end, seat).wit, 0) / good.length, isWon })
    }
    won.push(share(wins, STORIES))
    // Towns are compared with others of their size.
    const byWit = towns.toSorted((one, other) => one.wit - other.wit).map(({ isWon }) => isWon)
    dull.push(...byWit.slice(0, STORIES / 3))
    sharp.push(...byWit.slice(-STORIES / 3))
  }
  const liars = [...claims].map(([role, { evil, all }]) => [roleOf(role)!.name, share(evil, all)] as const).sort((one, other) => one[1] - other[1])
  return [
    `${name}, ${STORIES} stories of each size, in %`,
    `  good wins         ${won.join('  ')} with 5 to 12   to reach: 40 to 60`,
    `  who claims, lies  ${liars.map((liar) => liar.join(' ')).join('  ')}   to reach: all alike`,
    `  wits pay          dull towns win ${winning(dull)}, sharp ones ${winning(sharp)}`,
  ].join('\n')
}

const told = [fairness("Robots in the storyteller's game", dravel, [STORYTELLER]), fairness('Robots in the quick room', quick, [])]
process.send!(told.join('\n\n'))
