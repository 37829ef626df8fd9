import '../../service/operations'
import { createAccount } from '../../service/accounts/account'
import { startSession } from '../../service/accounts/sessions'
import { together } from '../../service/database'
import { join } from '../../service/rooms/coming'
import { create } from '../../service/rooms/finding'

/** Fills a data folder with rooms full of people who have come to play, each with a phone of their own. */
const PLAYERS = Number(process.env.PLAYERS)
const AT_A_TABLE = 12

export interface CrowdRoom {
  zId: number
  gId: number
  /** The storyteller first. */
  people: { uId: string; cookie: string }[]
}

const openRoom = (): CrowdRoom => {
  const people = Array.from({ length: AT_A_TABLE }, (_, at) => createAccount({ registered: 1, realNameVerified: 1, nickName: `玩家${at}` }))
  const room = create(people[0]!, '2_1')
  for (const player of people.slice(1)) join(room, player)
  return { zId: room.zId, gId: room.round.gId, people: people.map(({ uId }) => ({ uId, cookie: `session=${startSession(uId)}` })) }
}
process.send!(together(() => Array.from({ length: Math.ceil(PLAYERS / AT_A_TABLE) }, openRoom)))
