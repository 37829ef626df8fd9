import type { GameLine, GamePartner } from '../../protocol/endpoints/chat'
import { ASSISTANT } from '../../protocol/people'
import { accountOf } from '../accounts/account'
import { EVIL_SIDE, type Whisper } from '../games/whispers'
import type { Round } from '../rooms/room'
import { whoSits } from '../rooms/seats'

/** What phones are told of the private chat of a game. */

const EVIL_SIDE_ID = 100
/** How phones name a partner: by a number that is never 0. */
export const partnerId = (seat: number): Pick<GamePartner, 'receiver_id' | 'talk_type'> =>
  seat === EVIL_SIDE
    ? { receiver_id: EVIL_SIDE_ID, talk_type: 2 }
    : { receiver_id: seat === ASSISTANT ? ASSISTANT : seat + 1, talk_type: 1 }

const ASSISTANT_PICTURE = '/emblem/fabled.svg'
/** The public number of no account. */
const NOBODY = 0

export function lineFrom(round: Round, { id, from, text }: Pick<Whisper, 'from' | 'text'> & { id: number }): GameLine {
  const account = accountOf(whoSits(round, from)?.uId ?? '')
  return { id, user_id: account?.korvaneId ?? NOBODY, avatar: account?.portrait ?? ASSISTANT_PICTURE, content: text }
}
