import { gameTest } from '../../protocol/endpoints/gameTest'
import { Refusal, serve } from '../api'
import { settings } from '../settings'
import { idleRobot } from '../world/people'
import { join } from './coming'
import { LEADER } from './kinds'
import { beat, play } from './loop'
import { changed, openNextGame, type Person, personIn, type Room, roomOfGame } from './room'
import { isWaiting } from './seats'

/** Shortcuts for whoever tries a game out. Anywhere else nobody may end a game for the others. */
function tried(gId: string | undefined, uId: string): { room: Room; person: Person } {
  const room = roomOfGame(Number(gId))
  const person = room && personIn(room.round, uId)
  if (!settings.developer) throw new Refusal('只有开发环境可以这样做')
  if (!person) throw new Refusal('你不在这个房间')
  return { room, person }
}

serve(gameTest.getClosegame, ({ gId }, { account }) => {
  const { room } = tried(gId, account.uId)
  if (isWaiting(room.round)) throw new Refusal('游戏还没有开始')
  openNextGame(room)
  changed(room)
  return {}
})

serve(gameTest.getClosestage, ({ gId }, { account }) => {
  const { room } = tried(gId, account.uId)
  const { phase } = room.round
  // What has no end of its own waits for whoever leads.
  if (!phase.until) play(room, LEADER, { name: 'switch', given: {} })
  else {
    phase.until = Date.now()
    beat()
  }
  return {}
})

serve(gameTest.getAddrobot, ({ gId }, { account }) => {
  join(tried(gId, account.uId).room, idleRobot())
  return {}
})

serve(gameTest.getGetrole, ({ gId }, { account }) => {
  const { room, person } = tried(gId, account.uId)
  if (isWaiting(room.round)) throw new Refusal('游戏还没有开始')
  person.seesRoles = true
  changed(room)
  return {}
})

serve(gameTest.getSettimetype, ({ gId, type }, { account }) => {
  const { room } = tried(gId, account.uId)
  room.options.speech = type === '2' ? 'short' : 'normal'
  changed(room)
  return {}
})
