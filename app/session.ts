import * as API from '@/api'
import { relaunch } from './navigation'
import { device } from './platform/device'
import { storage } from './platform/storage'
import { SIGN_IN } from './routes'
import { socket } from './socket'
import { refreshProfile } from './store/my_public'
import { resetStores } from './store/reset'
import { within } from './utils/time'
import type { SignInReply } from '../protocol/records'

/** What belongs to the phone, whoever plays on it. Everything else that is stored belongs to the player. */
const ofThePhone = [
  'deviceId',
  'onceIOSModal',
  'onceMicrophone',
  'staticVersion',
  'hasAllFiles',
  'refusedVersion',
  'first_time',
  'firstCidTime',
  'lastRecordDate',
]

/** The player is signed in. The profile and the talks follow; nobody waits for them. */
export function startSession({ uId, needReg }: Pick<SignInReply, 'uId' | 'needReg'>) {
  storage.set('uid', uId)
  // Whoever closes the app now comes back to the unfinished profile.
  storage.set('needReg', needReg === 1)
  socket.open()
  void refreshProfile()
  reportFirstTime()
}

/** Told once for each phone, and only now: strangers are not counted. */
function reportFirstTime() {
  if (storage.get('first_time')) return
  storage.set('first_time', true)
  void API.statistics.submit('新用户-首次打开APP', { deviceId: device.id(), firstCidTime: storage.get('firstCidTime') })
}

function forgetPlayer() {
  const kept = ofThePhone.map((key) => [key, storage.get(key)] as const)
  storage.clear()
  for (const [key, value] of kept) storage.set(key, value)
  resetStores()
}

/** How long a service that doesn't answer can keep somebody here. */
const PATIENCE = 3000

/** A room can stay open behind the pages. Its seat, its polls and its voices end with the session. */
async function leaveOpenRoom() {
  if (storage.get('gameId')) await within(PATIENCE, (await import('./store/my_game')).useMyGame().quitGame(false))
}

/**
 * The one way out, whoever ends the session: the player, another phone, or the end of the account.
 * The next player on this phone finds nothing of this one.
 */
export async function endSession() {
  socket.close()
  storage.remove('uid')
  // The pages close first: what they show must not fall away under them, and they write nothing afterwards.
  await relaunch(SIGN_IN)
  await leaveOpenRoom()
  forgetPlayer()
}

/** The account is gone, and the phone is as new: it says again what it may ask for. */
export function endAccount() {
  storage.remove(...ofThePhone)
  return endSession()
}

/** The player leaves. A service that can't be reached keeps nobody here. */
export async function signOut() {
  await leaveOpenRoom()
  // From here on, no answer that they are signed out tells anything new.
  storage.remove('uid')
  socket.close()
  await API.user.getSysLogout().catch(() => {})
  await endSession()
}
