import { roomKinds } from '../../protocol/rooms'
import { games } from '../games'
import type { Voice } from '../games/game'
import type { Person, Room } from './room'
import { isMuted, isPlaying, isSeated } from './seats'

const allSpeak: Voice = { place: 0, speaks: true }

/** Where somebody's voice is and whether others hear it: as the game says, for those on a seat from whom the host hasn't taken the word. */
export function voiceOf({ kind, round }: Room, person: Person): Voice {
  const voice = (isPlaying(round) && games[kind].voice?.(round.state, person.seat)) || allSpeak
  return { ...voice, speaks: voice.speaks && !roomKinds[kind].silent && isSeated(person) && !isMuted(person) }
}
