import { createHash } from 'node:crypto'
import { user } from '../../protocol/endpoints/user'
import type { AccountId } from '../../protocol/records'
import { type Account, accountOf, findAccount, onAccountChange } from '../accounts/account'
import { Refusal, serve } from '../api'
import { featsOf, onFeat } from '../feats/feats'
import { db, onRollback, row, rows, run, together, upgrade } from '../database'
import { WEEK } from '../time'
import { keepPack } from './keeping'
import type { Rewards } from './rewards'

/**
 * A newcomer names who brought them, by public number, and both get a pack: the newcomer at once, the friend when the newcomer
 * has played. Once for each phone: a digest of it stays when the account is deleted, as it does when another phone is bound.
 */
db.exec('create table if not exists invited (contact text primary key, byId text not null, at integer not null)')
upgrade(
  'invited',
  'alter table invited add column uId text',
  'alter table invited add column thanked integer not null default 1',
  'create index invitedId on invited (uId)',
)

const forNewcomer: Rewards = { coins: 100, flower: 10 }
const forFriend: Rewards = { coins: 100, kiss: 5 }
/** So many newcomers bring their friend something. More may come, but nobody makes a living of it. */
const MOST = 10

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

export const mayNameFriend = (account: Account, now = Date.now()) => now - account.createdAt < WEEK && !hasNamed(account)

function friendFor(account: Account, code: string) {
  const friend = findAccount('korvaneId', Number(code.trim()) || 0)
  if (!friend || friend.robot) throw new Refusal('没有这个邀请码，请核对后重新输入')
  if (friend === account) throw new Refusal('不能填写自己的邀请码')
  if (friend.korvaneId > account.korvaneId) throw new Refusal('只能填写比你更早加入的朋友')
  return friend
}

/** The newcomer has played: whoever brought them gets their pack. */
function thankFriendOf({ uId, nickName }: Account) {
  const found = row<{ byId: AccountId }>('update invited set thanked = 1 where uId = ? and thanked = 0 returning byId', uId)
  const friend = found && accountOf(found.byId)
  if (!friend || row<{ count: number }>('select count(*) as count from invited where byId = ? and thanked = 1', friend.uId)!.count > MOST)
    return
  keepPack(friend, 'RegBonusNotice', `邀请${nickName}`, forFriend, 'invitation')
}

onFeat('played', thankFriendOf)
onFeat('told', thankFriendOf)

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
    if (featsOf(account.uId, 'played')) thankFriendOf(account)
    return {
      bonusData: [keepPack(account, 'RegBonusNotice', '新人见面礼', forNewcomer, 'invitation')],
    }
  })
})
