import { createHash } from 'node:crypto'
import { user } from '../../protocol/endpoints/user'
import { inviting } from '../../protocol/invitations'
import type { AccountId, Flag } from '../../protocol/records'
import { POINTS_A_YUAN } from '../../protocol/withdrawal'
import { type Account, accountOf, findAccount, onAccountChange, onFarewell } from '../accounts/account'
import { Refusal, serve } from '../api'
import { addFeat, featsOf, onFeat } from '../feats/feats'
import { db, onRollback, row, rows, run, together, upgrade } from '../database'
import { book } from '../money/ledger'
import { settings } from '../settings'
import { DAY } from '../time'
import { keepPack } from './keeping'
import type { Rewards } from './rewards'

/**
 * A newcomer names who brought them, by public number: their phone does so by itself when they came by a friend's link. The newcomer
 * gets a pack at once, the friend diamonds when the newcomer has played a few games, and a little of what they pay in their first days.
 * Once for each phone: a digest of it stays when the account is deleted, as it does when another phone is bound.
 */
db.exec('create table if not exists invited (contact text primary key, byId text not null, at integer not null)')
upgrade(
  'invited',
  'alter table invited add column uId text',
  'alter table invited add column thanked integer not null default 1',
  'create index invitedId on invited (uId)',
  `alter table invited add column orders integer not null default 0;
   create index invitedBy on invited (byId, at)`,
  // Those who came before this was a feat
  `insert or ignore into feats
   select byId, 'brought', 0, count(*) from invited join accounts on accounts.uId = byId where thanked = 1 group by byId`,
)

const forNewcomer: Rewards = { coins: 100, flower: 10 }

const digest = ({ phone, mail, wechat, qq, apple, uId }: Account) =>
  createHash('sha256')
    .update(phone ?? mail ?? wechat ?? qq ?? apple ?? uId)
    .digest('base64url')

/** Asked at every look at the home page, so nothing is read or reckoned anew for it. */
const contacts = new WeakMap<Account, string>()
onAccountChange((account) => contacts.delete(account))
function contactOf(account: Account) {
  const known = contacts.get(account) ?? digest(account)
  contacts.set(account, known)
  return known
}
const used = new Set(
  rows<{ contact: string; uId: string | null }>('select contact, uId from invited').flatMap(({ contact, uId }) => [
    contact,
    uId ?? contact,
  ]),
)
const hasNamed = (account: Account) => used.has(contactOf(account)) || used.has(account.uId)

export const mayNameFriend = (account: Account) => Date.now() - account.createdAt < inviting.days * DAY && !hasNamed(account)

function friendFor(account: Account, code: string) {
  const friend = findAccount('korvaneId', Number(code.trim()) || 0)
  if (!friend || friend.robot) throw new Refusal('没有这个邀请码，请核对后重新输入')
  if (friend === account) throw new Refusal('不能填写自己的邀请码')
  if (friend.korvaneId > account.korvaneId) throw new Refusal('只能填写比你更早加入的朋友')
  return friend
}

/** How many whom somebody brought have played enough. */
const friendsOf = (uId: AccountId) =>
  row<{ count: number }>('select count(*) as count from invited where byId = ? and thanked = 1', uId)!.count

const hasPlayed = ({ uId, realNameVerified }: Account) =>
  featsOf(uId, 'played') + featsOf(uId, 'told') >= inviting.games && (!settings.realName || Boolean(realNameVerified))

/** The newcomer has played: whoever brought them is thanked. More friends than those may come, but nobody makes a living of it. */
function thankFriendOf(account: Account) {
  if (account.robot || !hasPlayed(account)) return
  const found = row<{ byId: AccountId }>('update invited set thanked = 1 where uId = ? and thanked = 0 returning byId', account.uId)
  const friend = found && accountOf(found.byId)
  if (!friend) return
  addFeat(friend, 'brought', { other: account.uId })
  if (friendsOf(friend.uId) <= inviting.friends)
    keepPack(friend, 'RegBonusNotice', `邀请${account.nickName}`, { coins: inviting.coins }, 'invitation')
}

onFeat('played', thankFriendOf)
onFeat('told', thankFriendOf)
onAccountChange((account, { realNameVerified }) => realNameVerified === undefined || thankFriendOf(account))

onFeat('recharged', ({ uId, createdAt }) => {
  if (Date.now() - createdAt > inviting.days * DAY) return
  const found = row<{ byId: AccountId; orders: number }>('update invited set orders = orders + 1 where uId = ? returning byId, orders', uId)
  const friend = found && accountOf(found.byId)
  if (friend && (found.orders <= inviting.yuan || friendsOf(friend.uId) >= inviting.friends))
    book(friend, 'invitation', { earnings: POINTS_A_YUAN })
})

/** The digests stay, but nobody's id. */
onFarewell(({ uId }) => {
  run('update invited set uId = null where uId = ?', uId)
  run("update invited set byId = '' where byId = ?", uId)
})

/** So many can be read; more have hardly ever been brought. */
const LONGEST = 100

serve(user.getShareList, (_given, { account: { uId } }) => {
  const brought = rows<{ uId: AccountId; thanked: Flag }>(
    'select uId, thanked from invited where byId = ? and uId is not null order by at desc limit ?',
    uId,
    LONGEST,
  )
  const earned = row<{ coins: number }>("select ifnull(sum(coins), 0) as coins from ledger where uId = ? and reason = 'invitation'", uId)!
  return {
    inviteList: brought.map((friend) => {
      const { portrait, nickName, registered } = accountOf(friend.uId)!
      return { portraitUrl: portrait, nickName, isRegister: registered, isPlayGame: friend.thanked }
    }),
    totalBonus: earned.coins,
    beMasterNeedNums: Math.max(0, inviting.friends - friendsOf(uId)),
  }
})

/** The own code is the public number. */
serve(user.getInviteCode, (_given, { account }) => ({ invateCode: String(account.korvaneId) }))

serve(user.bindInviteCode, ({ inviteCode = '' }, { account }) => {
  if (hasNamed(account)) throw new Refusal('你已经填写过邀请码')
  if (!mayNameFriend(account)) throw new Refusal('注册超过7天，不能再填写邀请码')
  const friend = friendFor(account, inviteCode)
  const contact = contactOf(account)
  return together(() => {
    run('insert into invited (contact, byId, at, uId, thanked) values (?, ?, ?, ?, 0)', contact, friend.uId, Date.now(), account.uId)
    for (const name of [contact, account.uId]) {
      used.add(name)
      onRollback(() => used.delete(name))
    }
    thankFriendOf(account)
    return {
      bonusData: [keepPack(account, 'RegBonusNotice', '新人见面礼', forNewcomer, 'welcome')],
    }
  })
})
