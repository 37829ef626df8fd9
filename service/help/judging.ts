/*
 * Puts reports and suggestions on the review page and carries out what is decided about them. Both
 * lists show the first fifty rows that aren't judged yet, and both decisions begin by marking the
 * row, which takes it off the list whatever the outcome. A report can then cost credit and bring a
 * warning; an accepted suggestion brings coins, a message and a red dot. The two safety modules
 * are imported for their effects and run before the statements below, which need both tables to
 * exist.
 */
import { dots } from '../../protocol/dots'
import { type Account, accountOf, findAccount } from '../accounts/account'
import { type CreditReason, moveCredit } from '../accounts/credit'
import { send } from '../chat/sending'
import { row, rows, together, upgrade } from '../database'
import { raiseDot } from '../home/dots'
import { plain } from '../http/page'
import { book } from '../money/ledger'
import { addToReview, keysForm, reviewForm } from '../review'
import { tell } from '../socket'
import { minuteOf } from '../time'
import '../safety/reports'
import '../safety/suggestions'
import { customerService } from './customerService'

/** What players report and suggest, for whoever runs the service to decide. */

upgrade('reports', 'alter table reports add column judged integer not null default 0')
// With 0 as the default, rows written before the column existed count as undecided.
upgrade('suggestions', 'alter table suggestions add column judged integer not null default 0')

interface Written {
  id: number
  at: number
  content: string
  /**
   * Addresses with spaces between them, or empty for none.
   */
  pictures: string
  contact: string
}
/**
 * 'a b' gives two images. An empty text splits into one empty piece, which the filter drops, so no
 * image without an address appears.
 */
const pictures = (addresses: string) =>
  addresses
    .split(' ')
    .filter(Boolean)
    .map((address) => `<img src="${plain(address)}" alt="">`)
    .join('')

/** Heard at once, whatever the player does, and kept in the talk with the customer service. */
function warn(account: Account, content: string) {
  tell(account.uId, 'Warning', [{ title: '警告', content }])
  send(customerService, account, { text: content })
}

/** What a report can lead to. */
const verdicts: Record<string, { key: string; credit?: CreditReason; words: (reason: string) => string }> = {
  1: { key: '警告', words: (reason) => `你因“${reason}”被其他玩家举报，请文明游戏。` },
  2: { key: '不文明行为，扣4分', credit: 'rude', words: (reason) => `你因“${reason}”被举报，核实后扣除4分信誉分。` },
  3: { key: '开黑作弊，扣10分', credit: 'cheated', words: () => '你被判定为开黑作弊，扣除10分信誉分。' },
}

interface Report extends Written {
  reporter: number
  reported: number
  /**
   * 0 when no game belongs to the report; the page then leaves that line out.
   */
  gId: number
  reason: string
}
/**
 * The number stays readable after the account has gone: 已注销（123）. The name comes back unescaped,
 * so callers put the result through plain().
 */
const nameOf = (korvaneId: number) => `${findAccount('korvaneId', korvaneId)?.nickName ?? '已注销'}（${korvaneId}）`

addToReview({
  kind: 'report',
  intro: () => '玩家的举报，核实后再处理。',
  entries: () =>
    rows<Report>('select * from reports where judged = 0 order by id limit 50').map(
      ({ id, at, reporter, reported, gId, reason, content, pictures: shown, contact }) => `
  <header><b>举报 ${plain(nameOf(reported))}</b><time>${minuteOf(at)}</time></header>
  <p>${plain([`原因：${reason}`, gId ? `对局：${gId}` : '', content, `举报人：${nameOf(reporter)}`, contact].filter(Boolean).join('\n'))}</p>
  ${pictures(shown)}
  ${keysForm({ kind: 'report', id }, [...Object.entries(verdicts).map(([value, { key }]) => [value, key] as const), [0, '不处理']])}`,
    ),
  // A form without pass counts as '0', which dismisses the report.
  decide: ({ id, pass = '0' }) =>
    together(() => {
      // Checks and marks in one statement: the first decision gets the row back, a repeated one
      // gets nothing and ends below without a second penalty. An id that isn't a number becomes 0
      // instead of NaN.
      const report = row<Report>('update reports set judged = 1 where id = ? and judged = 0 returning *', Number(id) || 0)
      const account = report && findAccount('korvaneId', report.reported)
      // Object.hasOwn keeps inherited names such as 'constructor' from passing as a verdict. '0'
      // has no entry, so the report stays judged and nothing else happens.
      const verdict = Object.hasOwn(verdicts, pass) && verdicts[pass]
      if (!account || !verdict) return
      // Verdict 1 has no credit and only warns; verdict 2 takes credit as 'rude' and warns as
      // well.
      if (verdict.credit) moveCredit(account, verdict.credit, `report ${report.id}`)
      warn(account, verdict.words(report.reason))
    }),
})

/** As its form promises, in gold diamonds. */
const FOR_SUGGESTION = 10

addToReview({
  kind: 'suggestion',
  intro: () => `采纳建议会奖励玩家${FOR_SUGGESTION}金钻。`,
  entries: () =>
    rows<Written & { kind: string; happened: string }>('select * from suggestions where judged = 0 order by id limit 50').map(
      ({ id, at, kind, content, happened, pictures: shown, contact }) => `
  <header><b>${plain(kind)}</b><time>${minuteOf(at)}</time></header>
  <p>${plain([content, `发生时间：${happened}`, contact].filter(Boolean).join('\n'))}</p>
  ${pictures(shown)}
  ${reviewForm({ kind: 'suggestion', id }, '采纳', '不采纳')}`,
    ),
  decide: ({ id, pass }) =>
    together(() => {
      // As with reports, only the first decision gets a row back, so the reward can't be booked
      // twice.
      const suggestion = row<{ uId: string }>(
        'update suggestions set judged = 1 where id = ? and judged = 0 returning uId',
        Number(id) || 0,
      )
      const account = suggestion && accountOf(suggestion.uId)
      // Turning a suggestion down is silent: the row is marked by now, but the player hears
      // nothing.
      if (!account || pass !== '1') return
      book(account, 'prize', { goldCoins: FOR_SUGGESTION }, { task: '建议被采纳' })
      send(customerService, account, { text: `感谢你的建议，我们已经采纳，奖励${FOR_SUGGESTION}金钻。` })
      raiseDot(account, dots.feedback, Number(id))
    }),
})
