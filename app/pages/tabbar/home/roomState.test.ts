/*
 * Runs room records through roomState and stateText in one go: any non-zero status beats the seat
 * count, and a limit of 0 leaves the label empty.
 */
import { expect, it } from 'vitest'
import { roomState, stateText } from './roomState'

it.each([
  [{ zroom_player_limit: 6, player_num: 4, status: 0 }, '加入'],
  [{ zroom_player_limit: 6, player_num: 6, status: 0 }, '满员'],
  [{ zroom_player_limit: 6, player_num: 6, status: 1 }, '进行中'],
  [{ zroom_player_limit: 6, player_num: 4, status: 1 }, '进行中'],
  [{ zroom_player_limit: 0, player_num: 4, status: 0 }, ''],
] as const)('%o shows "%s"', (room, text) => {
  expect(stateText[roomState(room)]).toBe(text)
})
