/*
 * Answers what phones ask about the private chat of a game. Each request first finds the asker's
 * seat in the running round; those about a single conversation then look for the partner among
 * those that `partnersOf` allows this seat, and are refused if there is none. Reading, marking and
 * writing all rest on that check: `conversation` does not look at the seat when it is asked for
 * the evil channel.
 */
import { chat, type GamePartner } from '../../protocol/endpoints/chat'
import { gameB } from '../../protocol/endpoints/gameB'
import type { Account } from '../accounts/account'
import { lineOf, typing } from '../accounts/words'
import { type Asker, Refusal, serve, type Wire } from '../api'
import { EVIL_SIDE, type Partner } from '../games/whispers'
import { personIn, roomOfGame } from '../rooms/room'
import { lineFrom, partnerId } from './lines'
import { partnersOf, write } from './partners'
import { conversation, markRead, unread } from './whispers'

/** The private chat of a running game. */

function placeIn(gId: string | undefined, { uId }: Account) {
  const room = roomOfGame(Number(gId))
  const person = room && personIn(room.round, uId)
  // A missing `gId` becomes NaN, which equals no number, so it is refused like a game that is
  // over.
  if (!room || !person || room.round.gId !== Number(gId)) throw new Refusal('这局游戏已经结束')
  return { room, round: room.round, seat: person.seat }
}

function list({ gId }: { gId?: string }, { account }: Asker): GamePartner[] {
  const { room, round, seat } = placeIn(gId, account)
  return partnersOf(room, seat).flatMap(({ seat: partner, open }) => {
    const said = conversation(round, seat, partner)
    // Who can't be written to now can still be read.
    if (!open && !said.length) return []
    return { seq_id: partner, ...partnerId(partner), unread_num: unread(round, seat, partner), msg_text: said.at(-1)?.text ?? '' }
  })
}
serve(gameB.game_realList, list)
serve(chat.getGameChatList, list)

/** The place of the asker, and whom they mean. */
function talkOf({ gId, receiver_id }: Wire<{ gId: number; receiver_id: number }>, { account }: Asker) {
  const place = placeIn(gId, account)
  // The number arrives as text, so both are compared as text: seat 4 is found by '5', the evil
  // channel by '100'.
  const partner = partnersOf(place.room, place.seat).find(({ seat }) => String(partnerId(seat).receiver_id) === receiver_id)
  if (!partner) throw new Refusal('现在不能和他私聊')
  return { ...place, partner }
}

const LINES = 30
serve(chat.getGameChatRecords, (given, asker) => {
  const { round, seat, partner } = talkOf(given, asker)
  // Of 40 lines the last 30 go out, from the 40th back to the 11th.
  const lines = conversation(round, seat, partner.seat).slice(-LINES).toReversed()
  return { rows: lines.map((said) => lineFrom(round, said)) }
})

serve(chat.setGameChatRead, (given, asker) => {
  const { round, seat, partner } = talkOf(given, asker)
  markRead(round, seat, partner.seat)
  return {}
})

const closed = (partner: Partner) => new Refusal(partner.seat === EVIL_SIDE ? '现在不能在频道里说话' : '自由讨论时才能私聊其他玩家')

serve(chat.sendGameChatMessage, ({ text = '', ...given }, asker) => {
  const { room, round, seat, partner } = talkOf(given, asker)
  const content = lineOf(text)
  // Stands before `typing.spend`, so that a closed partner costs the writer nothing.
  if (!partner.open) throw closed(partner)
  typing.spend(asker.account.uId)
  return lineFrom(round, write(room, seat, partner.seat, content))
})
