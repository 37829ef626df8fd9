import type { Edition, RoleTable } from '../../protocol/endpoints/myCommon'
import { inOrder, questions, sides, steps, winText } from '../../protocol/games/drovaskGuide'
import { roleRecords } from './records'

/** What a newcomer reads about an edition. */

export const guideTo = (edition: Edition): RoleTable => ({
  tableConfig: {
    winText: winText.join('\n'),
    campConfigText: `《${edition.name}》${edition.desc}\n\n${sides.join('\n')}`,
    gameProcess: inOrder(steps),
    qaData: { question: questions.map(([question]) => question), answer: questions.map(([, answer]) => answer) },
  },
  tableRoleConfig: roleRecords(edition).map(({ id, group, name, ability_l, image, first_night_seq, other_night_seq }) => ({
    roleId: id,
    roleTypeId: group,
    name,
    skill: ability_l,
    bgUrl: image,
    uniqueId: `role-${id}`,
    actionOrder1: first_night_seq,
    actionOrder2: other_night_seq,
  })),
})
