import { chat, type GamePartner } from '../../protocol/endpoints/chat'
import { gameB } from '../../protocol/endpoints/gameB'
import { accountOf, type Account } from '../accounts/account'
import { lineOf, typing } from '../accounts/words'
import { type Asker, Refusal, serve, type Wire } from '../api'
import { ASSISTANT, EVIL_SIDE, type Partner } from '../games/talk'
import { personIn, roomOfGame, type Round } from '../rooms/room'
import { whoSits } from '../rooms/seats'
import { partnersOf, write } from './partners'
import { conversation, markRead, unread } from './whispers'

/** The private chat of a running game. The phones name a partner by a number that is never 0. */

const EVIL_SIDE_ID = 100
const idOf = (seat: number) => (seat === EVIL_SIDE ? EVIL_SIDE_ID : seat === ASSISTANT ? ASSISTANT : seat + 1)
const kindOf = (seat: number) => (seat === EVIL_SIDE ? 2 : 1)

function placeIn(gId: string | undefined, { uId }: Account) {
  const room = roomOfGame(Number(gId))
  const person = room && personIn(room.round, uId)
  if (!room || !person || room.round.gId !== Number(gId)) throw new Refusal('这局游戏已经结束')
  return { room, round: room.round, seat: person.seat }
}

function list({ gId }: { gId?: string }, { account }: Asker): GamePartner[] {
  const { room, round, seat } = placeIn(gId, account)
  return partnersOf(room, seat).flatMap(({ seat: partner, open }) => {
    const said = conversation(round, seat, partner)
    // Who can't be written to now can still be read.
    if (!open && !said.length) return []
    const ids = { seq_id: partner, receiver_id: idOf(partner), talk_type: kindOf(partner) } as const
    return { ...ids, unread_num: unread(round, seat, partner), msg_text: said.at(-1)?.text ?? '' }
  })
}
serve(gameB.game_realList, list)
serve(chat.getGameChatList, list)

/** The place of the asker, and whom they mean. */
function talking({ gId, receiver_id }: Wire<{ gId: number; receiver_id: number }>, { account }: Asker) {
  const place = placeIn(gId, account)
  const partner = partnersOf(place.room, place.seat).find(({ seat }) => String(idOf(seat)) === receiver_id)
  if (!partner) throw new Refusal('现在不能和他私聊')
  return { ...place, partner }
}

const ASSISTANT_PICTURE = '/emblem/fabled.svg'
/** The public number of no account. */
const NOBODY = 0

function speaker(round: Round, seat: number) {
  const account = accountOf(whoSits(round, seat)?.uId ?? '')
  return { user_id: account?.korvaneId ?? NOBODY, avatar: account?.portrait ?? ASSISTANT_PICTURE }
}

const LINES = 30
serve(chat.getGameChatRecords, (given, asker) => {
  const { round, seat, partner } = talking(given, asker)
  const lines = conversation(round, seat, partner.seat).slice(-LINES).toReversed()
  return { rows: lines.map(({ from, text }) => ({ ...speaker(round, from), content: text })) }
})

serve(chat.setGameChatRead, (given, asker) => {
  const { round, seat, partner } = talking(given, asker)
  markRead(round, seat, partner.seat)
  return {}
})

const closed = (partner: Partner) => new Refusal(partner.seat === EVIL_SIDE ? '现在不能在频道里说话' : '自由讨论时才能私聊其他玩家')

serve(chat.sendGameChatMessage, ({ text = '', ...given }, asker) => {
  const { room, seat, partner } = talking(given, asker)
  const content = lineOf(text)
  if (!partner.open) throw closed(partner)
  typing.spend(asker.account.uId)
  write(room, seat, partner.seat, content)
  return {}
})
