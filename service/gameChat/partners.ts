/*
 * Says whom a seat may write to, passes on what it writes, and gathers what a robot remembers. The
 * game decides from its present state; having the evil channel among one's partners is what counts
 * as being of the evil side, both for who hears a whisper there and for which whispers a robot
 * recalls.
 */
import { lineTypes } from '../../protocol/lines'
import { WATCHING } from '../../protocol/rooms'
import { games } from '../games'
import { type Line, mayRead } from '../games/record'
import { EVIL_SIDE, type Memory, type Partner } from '../games/whispers'
import { remembered } from '../remembered'
import type { FeedItem, Room } from '../rooms/room'
import { isPlaying, seated } from '../rooms/seats'
import { heardBy, whisper } from './whispers'

/** Who can write to whom, as the game says. */
export function partnersOf({ kind, round }: Room, seat: number): Partner[] {
  return isPlaying(round) ? (games[kind].partners?.(round.state, seat) ?? []) : []
}

const isOfEvilSide = (room: Room, seat: number) => partnersOf(room, seat).some((partner) => partner.seat === EVIL_SIDE)

export function write(room: Room, from: number, to: number, text: string) {
  const evil = () => seated(room.round).flatMap(({ seat }) => (isOfEvilSide(room, seat) ? seat : []))
  return whisper(room.round, { from, to, text }, to === EVIL_SIDE ? evil() : [to])
}

/** A comment as a line of the record, the same one each time. */
const asLine = remembered(({ mId, content, said }: FeedItem): Line => ({ mType: lineTypes.said, mId, content, since: 0, ...said }))

/**
 * Comments and the record share one numbering, so sorting by `mId` puts each where it was said.
 * Without comments this is the round's own `record`, not a copy: callers must not change it.
 */
function linesOf({ round, feed }: Room): Line[] {
  const comments = feed.filter(({ said }) => said?.gId === round.gId).map(asLine)
  return comments.length ? [...round.record, ...comments].sort((one, other) => one.mId - other.mId) : round.record
}

/** What a robot on this seat knows beside the game. */
export const memoryOf = (room: Room, seat: number): Memory => ({
  whispers: heardBy(room.round, seat, isOfEvilSide(room, seat)),
  lines: linesOf(room).filter((line) => mayRead(seat, line) && line.publicSeqId !== WATCHING),
})
