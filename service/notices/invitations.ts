/*
 * Lets a newcomer enter a friend's public number and gives both a pack. A digest of the newcomer's
 * contact marks who has done so, in the table `invited` and in the set `used`, which is filled
 * from it at the start and answers later questions without the database.
 */
import { createHash } from 'node:crypto'
import { user } from '../../protocol/endpoints/user'
import { type Account, findAccount, onAccountChange } from '../accounts/account'
import { Refusal, serve } from '../api'
import { db, onRollback, rows, run, together } from '../database'
import { WEEK } from '../time'
import { keep } from './keeping'
import { inWords, type Rewards } from './rewards'

/**
 * A newcomer names who brought them, by public number, and both get a pack. Once for each phone: a digest of it stays
 * when the account is deleted.
 */
db.exec('create table if not exists invited (contact text primary key, byId text not null, at integer not null)')

const forNewcomer: Rewards = { coins: 100, flower: 10 }
const forFriend: Rewards = { coins: 100, kiss: 5 }

/**
 * The first contact that exists counts, phone before mail and so on; the `uId` stands in where
 * there is none.
 */
const digest = ({ phone, mail, wechat, qq, apple, uId }: Account) =>
  createHash('sha256').update(phone ?? mail ?? wechat ?? qq ?? apple ?? uId).digest('base64url')

/** Asked at every look at the home page, so nothing is read or reckoned anew for it. */
const contacts = new WeakMap<Account, string>()
// A changed account may have another phone or mail, so its digest is worked out anew at the next
// look.
onAccountChange((account) => contacts.delete(account))
function contactOf(account: Account) {
  const known = contacts.get(account) ?? digest(account)
  contacts.set(account, known)
  return known
}
const used = new Set(rows<{ contact: string }>('select contact from invited').map(({ contact }) => contact))

export const mayNameFriend = (account: Account, now = Date.now()) => now - account.createdAt < WEEK && !used.has(contactOf(account))

function friendFor(account: Account, code: string) {
  const friend = findAccount('korvaneId', Number(code.trim()) || 0)
  if (!friend || friend.robot) throw new Refusal('没有这个邀请码，请核对后重新输入')
  if (friend === account) throw new Refusal('不能填写自己的邀请码')
  // Numbers serve as the order of joining. As a friend's must be lower, two accounts can't name
  // each other.
  if (friend.korvaneId > account.korvaneId) throw new Refusal('只能填写比你更早加入的朋友')
  return friend
}

serve(user.bindInviteCode, ({ inviteCode = '' }, { account }) => {
  const contact = contactOf(account)
  // `mayNameFriend` covers this case too; asking first gives it its own message.
  if (used.has(contact)) throw new Refusal('你已经填写过邀请码')
  if (!mayNameFriend(account)) throw new Refusal('注册超过7天，不能再填写邀请码')
  const friend = friendFor(account, inviteCode)
  return together(() => {
    run('insert into invited values (?, ?, ?)', contact, friend.uId, Date.now())
    used.add(contact)
    // If anything in here fails, the row is undone and the set must follow, or the contact would
    // count as used until a restart.
    onRollback(() => used.delete(contact))
    keep(friend, 'RegBonusNotice', { bonus_title: `邀请${account.nickName}`, bonus_list: inWords(forFriend) }, forFriend)
    return { bonusData: [keep(account, 'RegBonusNotice', { bonus_title: '新人见面礼', bonus_list: inWords(forNewcomer) }, forNewcomer)] }
  })
})
