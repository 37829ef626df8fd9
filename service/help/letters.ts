import { dots } from '../../protocol/dots'
import { CUSTOMER_SERVICE } from '../../protocol/people'
import { type Account, findAccount } from '../accounts/account'
import { creditLosses, takeBack } from '../accounts/credit'
import { cleanLines } from '../accounts/words'
import { type Message, messagesIn, pictureIn, threadOf } from '../chat/messages'
import { send } from '../chat/sending'
import { rows } from '../database'
import { raiseDot } from '../home/dots'
import { plain } from '../http/page'
import { addToReview, keysForm } from '../review'
import { dayOf, minuteOf, startOf } from '../time'
import { customerService } from './customerService'

/** Letters to the customer service, for whoever runs the service to answer. */

/** Who wrote and has had no answer since, the longest wait first. */
const unanswered = () =>
  rows<{ sender: number }>(
    `select sender from messages m where receiver = ? and not exists
       (select 1 from messages a where a.thread = m.thread and a.sender = ? and a.id > m.id)
     group by sender order by min(id)`,
    CUSTOMER_SERVICE,
    CUSTOMER_SERVICE,
  ).flatMap(({ sender }) => findAccount('korvaneId', sender) ?? [])

/** Whoever looks for the answer where they asked is led on from there, for so many days. */
const SOUGHT = 3

/** So much of a talk tells what it is about. */
const SHOWN = 8
const line = (message: Message) => {
  const { sender, text, at } = message
  const picture = pictureIn(message)
  const who = sender === CUSTOMER_SERVICE ? '客服' : '玩家'
  return `<p>${plain(`${minuteOf(at)} ${who}：${text}`)}</p>${picture ? `<img src="${plain(picture)}" alt="">` : ''}`
}

const card = (player: Account) => `
  <header><b>${plain(`${player.nickName}（${player.korvaneId}）`)}</b><time>信誉分${player.creditScore}</time></header>
  ${messagesIn(threadOf(player, customerService)).slice(-SHOWN).map(line).join('\n  ')}
  ${keysForm({ kind: 'letter', id: player.korvaneId }, [[1, '回复']], '回复')}
  ${creditLosses(player)
    .map(({ id, at, points }) => keysForm({ kind: 'credit', id, player: player.korvaneId }, [[0, `归还${minuteOf(at)}扣除的${-points}分`]]))
    .join('\n  ')}`

addToReview({
  kind: 'letter',
  intro: () => '写给客服的消息，回复后玩家会在聊天里收到。',
  entries: () => unanswered().map(card),
  decide({ id, words = '' }) {
    const player = findAccount('korvaneId', Number(id))
    const text = cleanLines(words, 300, '最多300个字')
    if (!player || !text) return
    const { id: answer } = send(customerService, player, { text })
    raiseDot(player, dots.help, answer, startOf(dayOf() + SOUGHT))
  },
})

/** An appeal was right. */
addToReview({
  kind: 'credit',
  intro: () => '',
  entries: () => [],
  decide({ id, player }) {
    const account = findAccount('korvaneId', Number(player))
    if (account) takeBack(account, Number(id))
  },
})
