import type { FastifyInstance } from 'fastify'
import { accountOf } from '../accounts/account'
import { isKey } from '../http/keys'
import { closed, guarded, plain, sheet } from '../http/page'
import { settings } from '../settings'
import { judge, waiting, type Work } from './works'

const card = ({ id, version, author, name, image, words }: Work & { words: string }) => `
  <header><b>${plain(name)}</b><time>${plain(accountOf(author)?.nickName ?? '')}</time></header>
  ${image && `<img src="${plain(image)}" alt="">`}
  <p>${plain(words)}</p>
  <form method="post"><input type="hidden" name="id" value="${id}"><input type="hidden" name="version" value="${version}"><button name="pass" value="1">通过</button><button name="pass" value="0">不通过</button></form>`

/** Where whoever runs the service looks at what players made, before others can find it. */
export function mountReview(server: FastifyInstance) {
  const { reviewKey } = settings
  if (!reviewKey) return
  server.route({
    method: ['GET', 'POST'],
    url: '/review',
    handler(request, reply) {
      guarded(reply)
      if (!isKey((request.query as { key?: string }).key, reviewKey)) return closed(reply, '请用带有钥匙的地址打开。')
      const { id, version, pass } = Object(request.body) as { id?: string; version?: string; pass?: string }
      if (id) judge(Number(id), Number(version), pass === '1')
      return sheet(reply, {
        title: '工坊审核',
        intro: '通过以后，其他玩家才能找到它们。没有通过的只有作者自己能看到。',
        entries: waiting().map(card),
        empty: '没有等待审核的作品。',
      })
    },
  })
}
