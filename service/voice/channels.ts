import type { FromVoiceService, VoicePerson, VoiceSignal } from '../../protocol/voice'
import { type Account, accountOf } from '../accounts/account'
import { onRoomChange, rooms } from '../rooms/room'
import { mayJoin, type Role } from './rights'
import { serversFor } from './servers'
import { redeemToken } from './tokens'

/** Who speaks with whom. Everybody in a channel is told of every change, and their browsers do the rest. */

export interface Place {
  account: Account
  /** Names the stay: who comes back to the same stay was never away. */
  stay: string
  channel: string
  role: Role
  say(message: FromVoiceService): void
}

/** Each listener costs every speaker a connection of its own. */
const MOST_LISTENERS = 12

/** By room, its private rooms included. */
const taken = new Map<number, Set<Place>>()
const roomOf = (channel: string) => Number.parseInt(channel, 10)
const placesIn = (channel: string) => [...(taken.get(roomOf(channel)) ?? [])].filter((place) => place.channel === channel)

/** How long phones may take to come back to a service that has started again. */
const RETURN = 30_000
/** Rooms from before the start. Voices went on between their players, and nobody may be told that one of them has gone. */
const returning = new Set(rooms.keys())

/** Who belongs in a channel, and whose phone is still on its way back. */
function awaited(channel: string, here: Place[]): VoicePerson[] {
  const zId = roomOf(channel)
  const people = (returning.has(zId) && rooms.get(zId)?.round.people) || []
  return people.flatMap(({ uId, robot }) => {
    const account = robot || here.some((place) => place.account.uId === uId) ? undefined : accountOf(uId)
    const role = account && mayJoin(account, channel)
    return role ? [{ id: account.korvaneId, stay: '', speaks: role === 'speaker' }] : []
  })
}

/** Whoever only listens hears of those who speak: at night, the empty places of the others would tell who is evil. */
function introduce(channel: string) {
  const places = placesIn(channel)
  const present = places.map(({ account, stay, role }) => ({ id: account.korvaneId, stay, speaks: role === 'speaker' }))
  const people = [...present, ...awaited(channel, places)]
  for (const { say, account, role, stay } of places) {
    const met = people.filter((person) => role === 'speaker' || person.speaks || person.stay === stay)
    say({ event: 'people', people: met, servers: serversFor(account.korvaneId) })
  }
}

setTimeout(() => {
  returning.clear()
  for (const channel of new Set([...taken.values()].flatMap((places) => [...places].map((place) => place.channel)))) introduce(channel)
}, RETURN).unref()

function free(place: Place) {
  const room = taken.get(roomOf(place.channel))
  if (!room?.delete(place)) return false
  if (!room.size) taken.delete(roomOf(place.channel))
  return true
}

export function leave(place: Place) {
  if (free(place)) introduce(place.channel)
}

/** Takes a place in the channel that the token opens. Whoever has one in this room gives it up, and another window is told. */
export function enter(account: Account, token: string, stay: string, say: Place['say']): Place | undefined {
  const channel = redeemToken(account.uId, token)
  const role = channel && mayJoin(account, channel)
  if (!role) return undefined
  const others = placesIn(channel).filter((place) => place.account !== account)
  if (others.some((place) => place.stay === stay)) return undefined
  if (role === 'listener' && others.filter((place) => place.role === 'listener').length >= MOST_LISTENERS) return undefined

  const room = taken.get(roomOf(channel)) ?? new Set()
  const before = [...room].find((place) => place.account === account)
  const place = { account, stay, channel, role, say }
  taken.set(roomOf(channel), room.add(place))
  if (before) room.delete(before)
  if (before && before.stay !== stay) before.say({ event: 'elsewhere' })
  introduce(channel)
  if (before && before.channel !== channel) introduce(before.channel)
  return place
}

/** Hands a signal to somebody in the same channel. */
export function pass(from: Place, to: string, signal: VoiceSignal) {
  const places = placesIn(from.channel)
  if (places.includes(from)) places.find(({ stay }) => stay === to)?.say({ event: 'signal', from: from.stay, signal })
}

/** Rights follow the room: whoever may no longer speak is not heard, and whoever may no longer be here is out. */
onRoomChange(({ zId }) => {
  const changed = new Set<string>()
  for (const place of taken.get(zId) ?? []) {
    const role = mayJoin(place.account, place.channel)
    if (role === place.role && !returning.has(zId)) continue
    changed.add(place.channel)
    if (role) place.role = role
    else {
      free(place)
      place.say({ event: 'refused' })
    }
  }
  changed.forEach(introduce)
})
