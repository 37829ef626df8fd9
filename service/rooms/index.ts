import type { AccountId } from '../../protocol/records'
import { onAccountChange, onFarewell } from '../accounts/account'
import { onFollow } from '../accounts/follows'
import { onOwned } from '../goods/wardrobe'
import { settings } from '../settings'
import { every } from '../trouble'
import '../world/life'
import { ownBackground } from './backgrounds'
import './calls'
import './startCheck'
import './developer'
import './feed'
import './finding'
import './following'
import './hosting'
import './lists'
import './polls'
import './submit'
import './switching'
import './record'
import { keepTime } from './clock'
import { leave } from './coming'
import { lookElsewhere } from './elsewhere'
import { beat } from './loop'
import { rollCall } from './presence'
import { letRobotsAct } from './robots'
import { changed, placeOf } from './room'
import { isWaiting } from './seats'

/** Rooms show people as they are now. */
const refresh = (uId: AccountId) => {
  const room = placeOf(uId)
  if (room) changed(room)
}
onAccountChange(({ uId }) => refresh(uId))
onFollow(refresh)
onOwned(({ uId }) => refresh(uId))

/** A background that its host puts on is that of the room from now on, unless it plays. */
onAccountChange((account, { room: before }) => {
  const room = placeOf(account.uId)
  if (before === undefined || room?.host !== account.uId || !isWaiting(room.round)) return
  room.background = ownBackground(account)
  changed(room)
})

/** Whoever plays stays until the game is over, and so does the account. */
onFarewell(({ uId }) => {
  const room = placeOf(uId)
  if (room) leave(room, uId)
})

const inTime = (work: () => void) => () => {
  keepTime()
  work()
}
every(100, 'The clock of the games', inTime(beat))
every(1000, 'The roll call', inTime(rollCall))
every(1000, 'The search for seats elsewhere', lookElsewhere)
every(Math.max(50, 1000 / settings.pace), 'The robots', letRobotsAct)
