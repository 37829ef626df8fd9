import type { Moment, Move } from '../../game'
import { hasLasted } from '../../pace'
import { seatsChosen } from '../../town/answers'
import { write } from '../../town/robots/speaking'
import { abilityOf, askTonight, isUnread, wakingSeats } from '../../town/rulebook'
import type { Memory } from '../../whispers'
import { chosenTonight, mayStillChoose, saidTonight } from '../nightNews'
import type { ToldTown } from '../state'
import { told } from '../tips'

/** How a robot that tells the story leads a town through the night. */

/** What a robot that tells the story does now, if anything. */
export type TellerTurn = (state: ToldTown, moment: Moment, memory: Memory) => Move | undefined

/** Turns to the next phase. */
export const goOn: Move = { name: 'switch', given: {} }

/** What somebody hears whose role only its author understands. */
const shrug = '这个角色我还不会主持，今晚先好好休息吧'

/** Asks the next one who has to choose, again where the answer can't be right. */
function ask(state: ToldTown, memory: Memory, choosing: number[]): Move | undefined {
  for (const seat of choosing) {
    const said = saidTonight(state, memory, seat)
    if (!said.length) return write(seat, askTonight(state, state.players[seat]!.shown)!)
    const last = said.at(-1)!
    if (last.from === seat && !chosenTonight(state, memory, seat).length)
      return write(seat, seatsChosen(last.text).length ? '这样选不行，请换一个座位号' : '没有看懂，请回复座位号，例如“3号”')
  }
  return undefined
}

/** Tells the next one who learns something and hasn't heard it yet. */
function inform(state: ToldTown, memory: Memory, waking: number[]): Move | undefined {
  for (const seat of waking) {
    const news = told(state, seat, chosenTonight(state, memory, seat))
    if (news && !saidTonight(state, memory, seat).some(({ text }) => text === news))
      return { name: 'inform', given: { news: JSON.stringify([{ seqId: seat, text: news }]) } }
  }
  return undefined
}

/** Asks all who choose, lets their choices come true, tells what there is to learn, and wakes the town. */
export const night: TellerTurn = (state, moment, memory) => {
  const talk = (seat: number) => saidTonight(state, memory, seat)
  const chosenBy = (seat: number) => chosenTonight(state, memory, seat)
  const isStrange = (seat: number) => isUnread(state.players[seat]!.shown)
  const isSettled = state.settled === state.round
  const all = wakingSeats(state)
  const puzzled = all.find((seat) => isStrange(seat) && talk(seat).length && !talk(seat).some(({ text }) => text === shrug))
  if (puzzled !== undefined) return write(puzzled, shrug)

  const waking = all.filter((seat) => !isStrange(seat))
  // Whoever does something has done it by then; whoever died only then awakes.
  const choosing = waking.filter((seat) => {
    const { picks, learns, wakes } = abilityOf(state.players[seat]!.shown)!
    return picks && (isSettled ? learns : wakes !== 'dying')
  })
  const question = ask(state, memory, choosing)
  if (question) return question
  if (choosing.some((seat) => mayStillChoose(state, memory, seat, moment))) return undefined
  if (!isSettled)
    return { name: 'settle', given: { choices: JSON.stringify(Object.fromEntries(choosing.map((seat) => [seat, chosenBy(seat)]))) } }
  return inform(state, memory, waking) ?? (hasLasted(state, 8, moment) ? goOn : undefined)
}
