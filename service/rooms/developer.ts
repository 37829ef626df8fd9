import { gameTest } from '../../protocol/endpoints/gameTest'
import { Refusal, serve } from '../api'
import { settings } from '../settings'
import { idleRobot } from '../world/people'
import { join } from './coming'
import { beat } from './loop'
import { changed, openNextGame, personIn, type Room, roomOfGame } from './room'
import { isWaiting } from './seats'

/** Shortcuts for whoever tries a game out. Anywhere else nobody may end a game for the others. */
function tried(gId: string | undefined, uId: string): Room {
  const room = roomOfGame(Number(gId))
  if (!settings.developer) throw new Refusal('只有开发环境可以这样做')
  if (!room || !personIn(room.round, uId)) throw new Refusal('你不在这个房间')
  return room
}

serve(gameTest.getClosegame, ({ gId }, { account }) => {
  const room = tried(gId, account.uId)
  if (isWaiting(room.round)) throw new Refusal('游戏还没有开始')
  openNextGame(room)
  changed(room)
  return {}
})

serve(gameTest.getClosestage, ({ gId }, { account }) => {
  const { phase } = tried(gId, account.uId).round
  if (!phase.until) throw new Refusal('这个阶段在等待玩家操作')
  phase.until = Date.now()
  beat()
  return {}
})

serve(gameTest.getAddrobot, ({ gId }, { account }) => {
  join(tried(gId, account.uId), idleRobot())
  return {}
})
