import type { RoomTypeCode } from '../../protocol/rooms'
import type { Game } from './game'
import { korvane } from './korvane'
import { liar } from './liar'
import { quick } from './quick'
import { party, storyteller } from './storyteller'

/** The games by kind of room. */
export const games: Record<RoomTypeCode, Game> = {
  '0_1': korvane({ talk: 'turns' }),
  '0_2': korvane({ talk: 'table' }),
  '0_3': korvane({ talk: 'text' }),
  '1_1': korvane({ talk: 'turns', sword: true, lancelots: true }),
  '2_1': storyteller,
  '2_2': quick,
  '2_4': party,
  '3_1': liar,
}
