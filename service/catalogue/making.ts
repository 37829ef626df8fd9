/*
 * Registers the operations that write to the workshop: adding, changing and deleting editions and
 * roles, and following or liking them. Each draft is read and checked in full before anything is
 * stored, since a refusal is thrown and ends the operation. Changes and deletions pass the asker's
 * id along with the work's, and a falsy result becomes the refusal that only one's own works can
 * be touched.
 */
import { myCommon } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { code } from '../../protocol/replies'
import { type Asker, Otherwise, Refusal, serve, type Wire } from '../api'
import { settings } from '../settings'
import { tell } from '../socket'
import { draftFrom, draftFromFile } from './drafts'
import { readRole, saveRole } from './ownRoles'
import { changeEdition, offeredEdition, saveEdition } from './editions'
import { deleteWork, isOffered, mayUse, type Opinion, setOpinion } from './works'

/** What players add to the workshop, change and delete there, and what they think of each other's works. */

const done = <Payload>(text: string, payload: Payload) => new Otherwise(code.ok, payload, text)
/** What others see once it has been accepted. */
const submitted = (text: string) => (settings.reviewKey ? '已提交审核，通过后大家就能看到' : text)

serve(myCommon.addEdition, (draft, { account }) => {
  saveEdition(account.uId, draftFrom(draft, account.uId))
  return done(submitted('剧本已保存'), {})
})
// The draft is read before ownership is looked at, so a faulty draft is refused for its fault even
// when the edition is somebody else's.
serve(myCommon.borad_edition, ({ id, ...draft }, { account }) => {
  if (!changeEdition(account.uId, Number(id), draftFrom(draft, account.uId))) throw new Refusal('只能修改自己的剧本')
  return done(submitted('剧本已保存'), {})
})
serve(myCommon.borad_edit, ({ id }, { account }) => {
  if (!deleteWork('edition', account.uId, Number(id))) throw new Refusal('只能删除自己的剧本')
  return done('剧本已删除', {})
})
// Anything but "1" keeps the role private. Only an open role can be told that it awaits
// acceptance, as nobody else would see a private one.
serve(myCommon.addRole, (draft, { account }) => {
  const isOpen = draft.is_open === '1'
  const id = saveRole(account.uId, readRole(draft, account.uId), isOpen)
  return done(isOpen ? submitted('角色已创建') : '角色已创建，只有你能看到', { id })
})
serve(myCommon.delete_role, ({ id }, { account }) => {
  if (!deleteWork('role', account.uId, Number(id))) throw new Refusal('只能删除自己的角色')
  return done('角色已删除', {})
})

/** What somebody can think something of: an edition (type 1) or a role (2) that they can find. */
const kinds = {
  edition: { name: '剧本', isThere: (id: number, uId: AccountId) => offeredEdition(id, uId) !== undefined },
  role: { name: '角色', isThere: (id: number, uId: AccountId) => isOffered('role', id) && mayUse('role', id, uId) },
}

/** Follows a work or likes it (1), or takes that back (2). */
const think =
  (opinion: Opinion) =>
  ({ id, type, contro_type }: Wire<{ id: number; type: 1 | 2; contro_type: 1 | 2 }>, { account: { uId } }: Asker) => {
    // Only "2" means a role; any other type, even a missing one, is taken for an edition.
    const { name, isThere } = kinds[type === '2' ? 'role' : 'edition']
    if (!isThere(Number(id), uId)) throw new Refusal(`没有找到这个${name}`)
    // Only "1" sets the opinion, and any other value takes it back.
    setOpinion(uId, Number(id), opinion, contro_type === '1')
    return {}
  }
serve(myCommon.update_follow_creativity, think('follow'))
serve(myCommon.update_fav_creativity, think('like'))

// The phone hears of progress only after the edition is stored. One request carries one file, so
// it goes straight to 1 of 1, and a refused file reports nothing.
serve(myCommon.uploadEditionJson, ({ edition_json = '' }, { account }) => {
  saveEdition(account.uId, draftFromFile(edition_json, account.uId))
  tell(account.uId, 'uploadPercent', { successCount: 1, totalCount: 1 })
  return {}
})
