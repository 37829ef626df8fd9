import { phase } from '../../protocol/games/korvane'
import { DEMON } from '../../service/catalogue/roles'
import type { Game, GameState } from '../../service/games/game'
import { korvane } from '../../service/games/korvane'
import { evilSeats, isEvil, type Korvane } from '../../service/games/korvane/state'
import { called } from '../../service/games/record'
import { storyteller } from '../../service/games/storyteller'
import { groupOn, isEvil as isEvilPlayer, living, nameOf, type Town } from '../../service/games/town/town'

/** Somebody good among robots who knows who is evil, and says so: whether robots listen shows in who wins. */

/** One seat says something as soon as it has something to say, and then plays on like a robot. */
function saying<State extends GameState>(game: Game<State>, words: (state: State, seat: number) => string | undefined): Game<State> {
  return {
    ...game,
    robot(state, seat, moment, memory) {
      const text = memory.lines.some(({ publicSeqId }) => publicSeqId === seat) ? undefined : words(state, seat)
      return text ? { name: 'say', given: { text } } : game.robot(state, seat, moment, memory)
    },
  }
}

const firstGood = (town: Town) => living(town).find((seat) => !isEvilPlayer(town.players[seat]!))
const demonOf = (town: Town) => living(town).find((seat) => groupOn(town, seat) === DEMON)
const naming = (words: string) =>
  saying(storyteller, (town, seat) => {
    const demon = demonOf(town)
    if (town.round !== 2 || seat !== firstGood(town) || demon === undefined) return undefined
    return `我是${nameOf(town.players[seat]!.shown)}，${words.replace('…', called(demon))}`
  })
export const townInsiders = {
  silent: storyteller,
  ...Object.fromEntries(['…是恶魔', '我觉得…是恶魔', '没有消息，我觉得…是恶魔'].map((words) => [words, naming(words)])),
}

/** Who cries out in Korvane whom the seer would see. */
export const crier = (state: Korvane) => state.seats.find((seat) => !isEvil(state, seat))!
const turns = korvane({ talk: 'turns' })
export const korvaneInsiders = {
  silent: turns,
  '我是梅林！…是坏人': saying(turns, (state, seat) =>
    state.status === phase.speeches && seat === crier(state) && state.speakers[0] === seat
      ? `我是梅林！${evilSeats(state).slice(0, 2).map(called).join('和')}是坏人`
      : undefined,
  ),
}
