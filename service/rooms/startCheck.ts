import { game, type StartCheck } from '../../protocol/endpoints/game'
import { roomKinds } from '../../protocol/rooms'
import { type Account, onAccountChange } from '../accounts/account'
import { followedBy, followersOf } from '../accounts/follows'
import { userRecord } from '../accounts/profile'
import { greet } from '../accounts/visits'
import { flag, good, serve, Written } from '../api'
import { mayNameFriend } from '../rewards/invitations'
import { mustVerify } from './door'
import { personIn, placeOf } from './room'
import { isParty, isSeated, isWaiting } from './seats'

/** What the app asks at every look at its home page: who am I, may I play, am I still in a game? */

type Momentary = 'gId' | 'zId' | 'zroomGametype' | 'zroomZtype' | 'zroomSource' | 'canFillInviteCodeStatus'

const aboutPlayer = (account: Account): Omit<StartCheck, Momentary> => ({
  user: userRecord(account, account),
  realNameStatus: flag(!mustVerify(account)),
  youngStatus: account.young,
  canUpdateSexStatus: flag(!account.sexChanged),
  payAttackStatus: 0,
  positionAvailableStatus: 1,
  phoneStatus: flag(account.phone),
  newUserStatus: flag(!account.registered),
  creditScore: account.creditScore,
  creditContro: account.creditContro,
})

/** Written once for each player, until something about them changes. */
const known = new WeakMap<Account, { text: string; follows: number; fans: number }>()
onAccountChange((account) => known.delete(account))

function playerText(account: Account) {
  const [follows, fans] = [followedBy(account.uId).size, followersOf(account.uId).size]
  const kept = known.get(account)
  if (kept?.follows === follows && kept.fans === fans) return kept.text
  const text = JSON.stringify(aboutPlayer(account)).slice(1)
  known.set(account, { text, follows, fans })
  return text
}

/** The running game that holds a seat for this player. A party also waits for friends who vanished: its storyteller loses the seat after a minute. */
function gameText({ uId }: Account) {
  const room = placeOf(uId)
  if (!room || isWaiting(room.round)) return ''
  const person = personIn(room.round, uId)!
  if (!isSeated(person) && !(isParty(room) && person.offline)) return ''
  const { gameType, zType } = roomKinds[room.kind]
  return `"gId":${room.round.gId},"zId":${room.zId},"zroomGametype":${gameType},"zroomZtype":${zType},"zroomSource":1,`
}

const invitationText = (account: Account) => `"canFillInviteCodeStatus":${flag(mayNameFriend(account))},`

serve(game.checkStartGame, (_given, { account }) => {
  greet(account)
  return new Written(`${good.main},${gameText(account)}${invitationText(account)}${playerText(account)}`)
})
