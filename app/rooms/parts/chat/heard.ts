import { onScopeDispose } from 'vue'
import type { SocketEvents } from '../../../../protocol/socket'

/** Lines of a game's private chat as the service pushes them. Where no chat is on the page, the next one asks for them. */
export type Heard = SocketEvents['event_game_talk']

const listeners = new Set<(heard: Heard) => void>()
export const hear = (heard: Heard) => listeners.forEach((listener) => listener(heard))

export function onHeard(listener: (heard: Heard) => void) {
  listeners.add(listener)
  onScopeDispose(() => listeners.delete(listener))
}
