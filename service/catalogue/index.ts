import { myCommon } from '../../protocol/endpoints/myCommon'
import { type Asker, Refusal, serve, type Wire } from '../api'
import { type Page, pageAsked } from '../pages'
import { tell } from '../socket'
import { draftFrom, draftFromFile } from './drafts'
import { official } from './editions'
import { guideTo } from './guide'
import { roleDetail, roleRecord, roleRecords } from './records'
import { fabledRoles, type RolePage, roleOf, roles, trialRoles } from './roles'
import {
  changeEdition,
  deleteEdition,
  editionsBy,
  familiarEditions,
  followedEditions,
  offeredEdition,
  openEdition,
  type Opinion,
  pageOf,
  saveEdition,
  setOpinion,
  sharedEditions,
} from './shelf'

/** The book of editions and roles. */

const pageIn = ({ page, page_size }: Wire<{ page: number; page_size: number }>): Page => pageAsked(page, page_size)

serve(myCommon.getEditionList, () => official)
serve(myCommon.get_edition_by_id, ({ edition_id }) => [openEdition(Number(edition_id)) ?? []].flat())
serve(myCommon.get_offical_borad_list, ({ keywords = '', ...page }) => pageOf(official.filter(({ name }) => name.includes(keywords)), pageIn(page)))
serve(myCommon.get_commonly_edition_list, (page, { account }) => familiarEditions(account.uId, pageIn(page)))
serve(myCommon.get_follow_edition_list, (page, { account }) => followedEditions(account.uId, pageIn(page)))
serve(myCommon.get_customer_edition_list, (page, { account }) => editionsBy(account.uId, pageIn(page)))
serve(myCommon.get_creativity_edition_list, ({ keywords = '', is_hot, ...page }, { account }) =>
  sharedEditions(account.uId, keywords, is_hot === '1', pageIn(page)),
)

serve(myCommon.getRoleList, ({ edition_id }) => {
  const edition = openEdition(Number(edition_id))
  return edition ? roleRecords(edition) : []
})
const records = (list: RolePage[]) => list.map((role) => roleRecord(role))
serve(myCommon.get_fabled_role_list, () => records(fabledRoles))
serve(myCommon.get_test_role_list, () => records(trialRoles))
serve(myCommon.get_offical_role_list, ({ keywords = '', ...page }) => pageOf(records(roles.filter(({ name }) => name.includes(keywords))), pageIn(page)))
serve(myCommon.get_offical_role_detail, ({ id }) => {
  const role = roleOf(Number(id))
  if (!role) throw new Refusal('没有找到这个角色')
  return roleDetail(role)
})
serve(myCommon.getRoleinfo, ({ type }) => guideTo(openEdition(Number(type)) ?? official[0]!))

serve(myCommon.addEdition, (draft, { account }) => {
  saveEdition(account.uId, draftFrom(draft, account.uId))
  return {}
})
serve(myCommon.borad_edition, ({ id, ...draft }, { account }) => {
  if (!changeEdition(account.uId, Number(id), draftFrom(draft, account.uId))) throw new Refusal('只能修改自己的剧本')
  return {}
})
serve(myCommon.borad_edit, ({ id }, { account }) => {
  if (!deleteEdition(account.uId, Number(id))) throw new Refusal('只能删除自己的剧本')
  return {}
})
/** Follows an edition or likes it (1), or takes that back (2). */
const think = (opinion: Opinion) => ({ id, type, contro_type }: Wire<{ id: number; type: 1 | 2; contro_type: 1 | 2 }>, { account }: Asker) => {
  if (type !== '1' || !offeredEdition(Number(id))) throw new Refusal('没有找到这个剧本')
  setOpinion(account.uId, Number(id), opinion, contro_type === '1')
  return {}
}
serve(myCommon.update_follow_creativity, think('follow'))
serve(myCommon.update_fav_creativity, think('like'))

serve(myCommon.uploadEditionJson, ({ edition_json = '' }, { account }) => {
  saveEdition(account.uId, draftFromFile(edition_json))
  tell(account.uId, 'uploadPercent', { successCount: 1, totalCount: 1 })
  return {}
})
