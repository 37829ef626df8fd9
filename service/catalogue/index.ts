import { myCommon } from '../../protocol/endpoints/myCommon'
import { serve } from '../api'
import { editionOf, official } from './editions'
import { roleRecord, roleRecords } from './records'
import { fabledRoles } from './roles'

/** The book of editions and roles. */

const found = (id: string | undefined) => editionOf(Number(id))

serve(myCommon.getEditionList, () => official)
serve(myCommon.get_edition_by_id, ({ edition_id }) => [found(edition_id) ?? []].flat())
serve(myCommon.getRoleList, ({ edition_id }) => {
  const edition = found(edition_id)
  return edition ? roleRecords(edition) : []
})
serve(myCommon.get_fabled_role_list, () => fabledRoles.map((role) => roleRecord(role)))
serve(myCommon.get_offical_borad_list, ({ keywords = '' }) => {
  const rows = official.filter(({ name }) => name.includes(keywords))
  return { rows, total: rows.length }
})
