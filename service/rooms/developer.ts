/*
 * Serves calls that end a game or a phase, add a robot, show the cards or shorten speeches. Each
 * goes through tried first, which refuses unless the developer setting is on and otherwise finds
 * the caller's room, and then acts on that room.
 */
import { gameTest } from '../../protocol/endpoints/gameTest'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { settings } from '../settings'
import { idleRobot } from '../world/people'
import { join } from './coming'
import { skip } from './loop'
import { changed, openNextGame, presentIn } from './room'
import { isWaiting } from './seats'

/** Shortcuts for whoever tries a game out. Anywhere else nobody may end a game for the others. */
function tried(gId: string | undefined, account: Account) {
  if (!settings.developer) throw new Refusal('只有开发环境可以这样做')
  return presentIn(gId, account)
}

serve(gameTest.getClosegame, ({ gId }, { account }) => {
  const { room } = tried(gId, account)
  if (isWaiting(room.round)) throw new Refusal('游戏还没有开始')
  openNextGame(room)
  changed(room)
  return {}
})

serve(gameTest.getClosestage, ({ gId, status }, { account }) => {
  const { room } = tried(gId, account)
  // A status names the phase that the caller saw: if that one has already ended, nothing is
  // skipped, so two quick calls don't end two phases. Without a status the present phase ends.
  if (!status || Number(status) === room.round.state.status) skip(room)
  return { status: room.round.state.status }
})

serve(gameTest.getAddrobot, ({ gId }, { account }) => {
  join(tried(gId, account).room, idleRobot())
  return {}
})

serve(gameTest.getGetrole, ({ gId }, { account }) => {
  const { room, person } = tried(gId, account)
  if (isWaiting(room.round)) throw new Refusal('游戏还没有开始')
  // Set on this person alone, so the others see no more than before.
  person.seesRoles = true
  changed(room)
  return {}
})

serve(gameTest.getSettimetype, ({ gId, type }, { account }) => {
  const { room } = tried(gId, account)
  room.options.speech = type === '2' ? 'short' : 'normal'
  changed(room)
  return {}
})
