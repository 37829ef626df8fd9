import type { EditionDraft } from '../../protocol/endpoints/myCommon'
import { accountOf } from '../accounts/account'
import { send } from '../chat/sending'
import { together } from '../database'
import { customerService } from '../help/customerService'
import { plain } from '../http/page'
import { readFields } from '../json'
import { addToReview, reviewForm } from '../review'
import { rolesOf } from './official'
import { type RolePage, roleOf } from './roles'
import { judgeWork, type Work, worksToReview } from './works'

const picture = (image: string) => image && `<img src="${plain(image)}" alt="">`

/** All that players read of a role that one of them made. */
function roleCard({ name, skill, flavour, running, own }: RolePage) {
  const { hints, marks, allMarks, image } = own!
  const told = [
    ['角色', name],
    ['能力', skill],
    ['故事', flavour],
    ['主持', running],
    ['首夜提示', hints.first],
    ['其他夜晚提示', hints.later],
    ['标记', [...marks, ...allMarks].join('、')],
  ]
  return `${picture(image)}<p>${told.flatMap(([what, text]) => (text ? plain(`${what}：${text}`) : [])).join('\n')}</p>`
}

/** A role by itself. An edition shows everybody the roles that it plays, also those that only its author could see before. */
function ownRoles({ id, draft }: Work): RolePage[] {
  const role = roleOf(id)
  const { role_string = '' } = readFields(draft) as Partial<EditionDraft>
  return (role ? [role] : rolesOf({ role_string })).filter(({ own }) => own)
}

const card = (work: Work & { words: string }) => `
  <header><b>${plain(work.name)}</b><time>${plain(accountOf(work.author)?.nickName ?? '')}</time></header>
  ${roleOf(work.id) ? '' : `${picture(work.image)}<p>${plain(work.words)}</p>`}
  ${ownRoles(work).map(roleCard).join('\n  ')}
  ${reviewForm({ kind: 'work', id: work.id, version: work.version }, '通过', '不通过')}`

/** Lets everybody find a work or not, and tells its author, who waits to hear of it. */
export function decide(id: number, version: number, isGood: boolean) {
  const work = worksToReview().find((one) => one.id === id)
  const author = work && accountOf(work.author)
  const verdict = isGood ? '通过了审核，大家现在能在工坊里找到它。' : '没有通过审核，只有你自己能看到。改好后可以再提交。'
  together(() => {
    if (judgeWork(id, version, isGood) && author) send(customerService, author, { text: `你的作品“${work.name}”${verdict}` })
  })
}

/** Whoever runs the service looks at what players made, before others can find it. */
addToReview({
  kind: 'work',
  intro: () => '作品通过以后，其他玩家才能找到它们。没有通过的只有作者自己能看到。',
  entries: () => worksToReview().map(card),
  decide: ({ id, version, pass }) => decide(Number(id), Number(version), pass === '1'),
})
