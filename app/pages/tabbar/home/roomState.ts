import type { RoomCard } from '../../../../protocol/records'

/** How a room stands for somebody who looks at the list. */
type RoomState = 'full' | 'playing' | 'open' | 'unknown'

type Filled = Pick<RoomCard, 'status' | 'player_num' | 'zroom_player_limit'>

/** Only an open room is joined; any other is watched. */
export function roomState({ status, player_num, zroom_player_limit: limit }: Filled): RoomState {
  if (status) return 'playing'
  if (!limit) return 'unknown'
  return player_num < limit ? 'open' : 'full'
}

export const stateText: Record<RoomState, string> = { full: '满员', playing: '进行中', open: '加入', unknown: '' }
