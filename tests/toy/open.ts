import { type RoomTypeCode, roomKinds } from '../../protocol/rooms'
import { games } from '../../service/games'
import '../../service/operations'
import { openCalls } from '../../service/rooms/calls'
import { toy } from './rules'

/** Loaded before the service, it opens the toy game in the liar's rooms, and in every other that has no game yet. */
games['3_1'] = toy
for (const kind of Object.keys(roomKinds) as RoomTypeCode[]) games[kind] ??= toy
openCalls(toy)
