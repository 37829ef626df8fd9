import { game } from '../../protocol/endpoints/game'
import type { RoomOffer } from '../../protocol/status'
import { accountOf } from '../accounts/account'
import { flag, Refusal, serve } from '../api'
import { id, oneOf } from '../shapes'
import { bestRoom, takesOneMore } from './finding'
import { changed, type Person, personIn, placeOf, type Room, rooms } from './room'
import { isSeated, players, watching } from './seats'

/** Whoever only watches can ask for a seat in another room of the kind, and hears as soon as there is one. */

/** The seat elsewhere that was found for whoever asked for one. */
export function offerTo(person: Person): RoomOffer | undefined {
  if (person.seeks === undefined || isSeated(person)) return undefined
  const found = rooms.get(person.seeks)
  return {
    parcelStatus: 1,
    haveMatchRoom: flag(Boolean(found)),
    gameId: found?.round.gId ?? 0,
    zRoomId: found?.zId ?? 0,
    roomUserList: found ? players(found.round).map(({ uId }) => ({ portraitUrl: accountOf(uId)?.portrait ?? '' })) : [],
  }
}

/** An offer stands for as long as its room can be joined; then another one takes its place. Answers whether the seeker has something new to see. */
function look(from: Room, person: Person) {
  const offered = rooms.get(person.seeks!)
  const found = offered && takesOneMore(offered) ? offered : bestRoom((room) => room.kind === from.kind && room !== from)
  const isNew = person.seeks !== (found?.zId ?? 0)
  person.seeks = found?.zId ?? 0
  return isNew
}

export function lookElsewhere() {
  for (const room of rooms.values()) {
    const seekers = watching(room.round).filter(({ seeks }) => seeks !== undefined)
    const looks = seekers.map((person) => look(room, person))
    if (looks.includes(true)) changed(room)
  }
}

const START = 1
serve(game.gameBSpell, { zId: id, type: oneOf(START, 2) }, ({ zId, type }, { account }) => {
  const room = placeOf(account.uId)
  const person = room?.zId === zId && personIn(room.round, account.uId)
  if (!room || !person) throw new Refusal('你不在这个房间')
  if (type === START && isSeated(person)) throw new Refusal('你已经入座')
  person.seeks = type === START ? (person.seeks ?? 0) : undefined
  changed(room)
  return {}
})
