import { myCommon, type Workshop } from '../../protocol/endpoints/myCommon'
import { code } from '../../protocol/replies'
import type { Account } from '../accounts/account'
import { type Asker, Otherwise, Refusal, serve, type Wire } from '../api'
import { type Page, pageAsked } from '../pages'
import { placeOf } from '../rooms/room'
import { settings } from '../settings'
import { oneOf } from '../shapes'
import { tell } from '../socket'
import { draftFrom, draftFromFile } from './drafts'
import { official, rolesOf } from './editions'
import { guideTo } from './guide'
import './handbook'
import { readRole, rolesBy, saveRole, sharedRoles } from './ownRoles'
import { bookRecord, roleDetail } from './records'
import { fabledRoles, isEvil, roleOf, roles, trialRoles } from './roles'
import { find, wordsAbout, wordsOf } from './search'
import { changeEdition, editionsBy, editionsWith, familiarEditions, followedEditions, mayOpen, offeredEdition, openEdition, saveEdition, sharedEditions } from './shelf'
import { deleteWork, isOffered, mayUse, type Opinion, pageOf, setOpinion } from './works'
import { favourites, type Wanted } from './workshop'

/** The book of editions and roles. */

const pageIn = ({ page, page_size }: Wire<{ page: number; page_size: number }>): Page => pageAsked(page, page_size)

/** What its author alone may see is read by everybody in a room that plays it. */
function open({ edition_id, version }: Wire<{ edition_id: number; version?: number }>, { uId }: Account) {
  const id = Number(edition_id)
  const isPlayed = placeOf(uId)?.options.editionId === String(id)
  return isPlayed || mayOpen(id, uId) ? openEdition(id, Number(version) || undefined) : undefined
}

serve(myCommon.getEditionList, () => official)
serve(myCommon.get_edition_by_id, (wanted, { account }) => [open(wanted, account) ?? []].flat())
serve(myCommon.get_offical_borad_list, ({ keywords = '', ...page }) => pageOf(find(official, wordsOf, keywords), pageIn(page)))
serve(myCommon.get_commonly_edition_list, (page, { account }) => familiarEditions(account.uId, pageIn(page)))
serve(myCommon.get_follow_edition_list, (page, { account }) => followedEditions(account.uId, pageIn(page)))
serve(myCommon.get_customer_edition_list, (page, { account }) => editionsBy(account.uId, pageIn(page)))
const inWorkshop = ({ keywords = '', is_hot, mine, ...page }: Wire<Workshop>): Wanted => ({
  ...pageIn(page),
  whose: mine === 'followed' || mine === 'own' ? mine : 'all',
  keywords,
  hot: is_hot === '1',
})
serve(myCommon.get_creativity_edition_list, (wanted, { account }) => sharedEditions(account.uId, inWorkshop(wanted)))
serve(myCommon.get_creativity_role_list, (wanted, { account }) => sharedRoles(account.uId, inWorkshop(wanted)))

/** All roles that the asker made, as if they were an edition. */
const OWN_ROLES = 10_001
serve(myCommon.getRoleList, (wanted, { account }) => {
  if (Number(wanted.edition_id) === OWN_ROLES) return rolesBy(account.uId)
  const edition = open(wanted, account)
  return edition ? rolesOf(edition).map(bookRecord) : []
})
serve(myCommon.get_fabled_role_list, () => fabledRoles.map(bookRecord))
serve(myCommon.get_test_role_list, () => trialRoles.map(bookRecord))
serve(myCommon.get_offical_role_list, ({ keywords = '', ...page }) => pageOf(find(roles, wordsAbout, keywords).map(bookRecord), pageIn(page)))
serve(myCommon.get_offical_role_detail, ({ id }, { account }) => {
  const role = roleOf(Number(id))
  // A private role is read by its author, and by whoever finds an edition that plays it.
  if (!role || (role.own && !mayUse('role', role.id, account.uId) && !editionsWith(role.id).length)) throw new Refusal('没有找到这个角色')
  return roleDetail(role)
})
serve(myCommon.getRoleinfo, ({ type }, { account }) => guideTo(open({ edition_id: type }, account) ?? official[0]!))
/** Of official editions and roles, and of players' ones. */
const hotWords = {
  1: () => official.map(({ name }) => name),
  2: () => roles.filter(({ group }) => isEvil(group)).map(({ name }) => name),
  3: () => favourites('edition'),
  4: () => favourites('role'),
}
serve(myCommon.get_hot_key_words, { type: oneOf(1, 2, 3, 4) }, ({ type }) => hotWords[type]().map((search_keywords) => ({ search_keywords })))

const done = <Payload>(text: string, payload: Payload) => new Otherwise(code.ok, payload, text)
/** What others see once it has been accepted. */
const submitted = (text: string) => (settings.reviewKey ? '已提交审核，通过后大家就能看到' : text)

serve(myCommon.addEdition, (draft, { account }) => {
  saveEdition(account.uId, draftFrom(draft, account.uId))
  return done(submitted('剧本已保存'), {})
})
serve(myCommon.borad_edition, ({ id, ...draft }, { account }) => {
  if (!changeEdition(account.uId, Number(id), draftFrom(draft, account.uId))) throw new Refusal('只能修改自己的剧本')
  return done(submitted('剧本已保存'), {})
})
serve(myCommon.borad_edit, ({ id }, { account }) => {
  if (!deleteWork('edition', account.uId, Number(id))) throw new Refusal('只能删除自己的剧本')
  return done('剧本已删除', {})
})
serve(myCommon.addRole, (draft, { account }) => {
  const isOpen = draft.is_open === '1'
  const id = saveRole(account.uId, readRole(draft, account.uId), isOpen)
  return done(isOpen ? submitted('角色已创建') : '角色已创建，只有你能看到', { id })
})
serve(myCommon.delete_role, ({ id }, { account }) => {
  if (!deleteWork('role', account.uId, Number(id))) throw new Refusal('只能删除自己的角色')
  return done('角色已删除', {})
})

/** Follows an edition or a role, or likes it (1), or takes that back (2). */
const think = (opinion: Opinion) => ({ id, type, contro_type }: Wire<{ id: number; type: 1 | 2; contro_type: 1 | 2 }>, { account: { uId } }: Asker) => {
  if (type === '2' ? !(isOffered('role', Number(id)) && mayUse('role', Number(id), uId)) : !offeredEdition(Number(id), uId)) throw new Refusal(`没有找到这个${type === '2' ? '角色' : '剧本'}`)
  setOpinion(uId, Number(id), opinion, contro_type === '1')
  return {}
}
serve(myCommon.update_follow_creativity, think('follow'))
serve(myCommon.update_fav_creativity, think('like'))

serve(myCommon.uploadEditionJson, ({ edition_json = '' }, { account }) => {
  saveEdition(account.uId, draftFromFile(edition_json, account.uId))
  tell(account.uId, 'uploadPercent', { successCount: 1, totalCount: 1 })
  return {}
})
