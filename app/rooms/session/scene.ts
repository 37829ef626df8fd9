/*
 * Turns the newest status into the scene a room shows, laying what the game says over defaults
 * read from that status, with a fixed resting scene while there is none.
 */
import { STARTING, WAITING } from '../../../protocol/games/phases'
import type { RoomStatus } from '../../../protocol/status'
import type { RoomGame, Scene } from '../game'

const firstTips: Record<number, string> = { [WAITING]: '即将开始，请准备', [STARTING]: '游戏开始' }

/** What every room shows, as far as its game says nothing else. */
const common = ({ game, floor, maySpeak, place }: RoomStatus): Scene => ({
  tip: firstTips[game.status] ?? '游戏进行中',
  until: game.overTime,
  time: 'night',
  floor: floor === '' ? -1 : floor,
  maySpeak: maySpeak === 1,
  place,
})

export const nowhere: Scene = { tip: firstTips[WAITING]!, until: 0, time: 'night', floor: -1, maySpeak: false, place: 0 }

export function sceneOf(game: Pick<RoomGame, 'scene'> | undefined, status: RoomStatus | undefined): Scene {
  if (!status) return nowhere
  // An undefined value is dropped here, since spreading it would wipe out the default. Null, 0,
  // false and an empty text do override.
  const own = Object.entries(game?.scene?.(status) ?? {}).filter(([, value]) => value !== undefined)
  return { ...common(status), ...Object.fromEntries(own) }
}
