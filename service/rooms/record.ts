import { game } from '../../protocol/endpoints/game'
import { lineTypes } from '../../protocol/lines'
import type { Account } from '../accounts/account'
import { lineOf, typing } from '../accounts/words'
import { Refusal, serve } from '../api'
import { onRollback, together } from '../database'
import { games } from '../games'
import type { NewLine } from '../games/record'
import { changed, nextMId, type Person, personIn, presentIn, type Room } from './room'
import { isMuted, isParty, isPlaying, isSeated, isWaiting } from './seats'

/** How much of what was said a room remembers: all of a game, and a little of the chat before it. */
const LINES = 200
const CHAT = 30

/** Adds a line to the record of the game. Whoever calls it tells the room of the change. */
export function note(room: Room, line: NewLine) {
  const { round } = room
  const { record, state } = round
  onRollback(() => (round.record = record))
  const kept = isWaiting(round) ? CHAT : LINES
  round.record = [...record.slice(1 - kept), { ...line, mId: nextMId(room, line), mRound: state.round, since: room.version + 1 }]
}

/** Tells whoever may not be heard now why. All that reaches the whole room passes here, whoever says it and in whatever way. */
export function takeWord({ kind, round }: Room, person: Person) {
  const reason = isMuted(person) ? '您已经被禁用发言' : isPlaying(round) && games[kind].hush?.(round.state, person.seat)
  if (reason) throw new Refusal(reason)
}

/** Says something to the whole room. */
export function say(room: Room, account: Account, text: string) {
  const person = personIn(room.round, account.uId)
  if (!person) throw new Refusal('你不在这个房间')
  takeWord(room, person)
  const content = lineOf(text)
  const line = { mType: lineTypes.said, content, publicSeqId: person.seat, publicPortrait: account.portrait, publicName: account.nickName }
  together(() => {
    note(room, line)
    changed(room, true)
  })
}

serve(game.sendProcess, ({ gId, content = '' }, { account }) => {
  const { room, person } = presentIn(gId, account)
  // An audience only reads, but at a party.
  if (!isSeated(person) && !isParty(room)) throw new Refusal('观战中不能发言')
  typing.spend(account.uId)
  say(room, account, content)
  return {}
})
