import type { FastifyInstance } from 'fastify'
import { plain, sheet } from '../http/page'
import type { Texts } from '../http/texts'
import { asWords } from '../rewards/names'
import { listed } from '../rewards/rewards'
import { settings } from '../settings'
import { CONTEST_PAGE, HOURS, leaders, prizes, TITLE } from './contest'

const LEADERS = 10

/** The app hears this key where it shows the page for it. Opened by a banner, or by itself, the page only tells. */
const invitation = `<button value="1" onclick="parent.postMessage('share', '*')">邀请好友来比赛</button>`

export function mountContestPage(server: FastifyInstance) {
  server.get(CONTEST_PAGE, (request, reply) => {
    reply.headers({
      'cache-control': 'no-store',
      'x-content-type-options': 'nosniff',
      'content-security-policy': `frame-ancestors 'self' ${settings.origins.join(' ')}`,
    })
    const people = leaders(LEADERS)
    const best = people.map(({ nick_name, score }, at) => `<header><b><i>${at + 1}</i>${plain(nick_name)}</b>${score}分</header>`)
    const won = prizes.map((rewards, at) => `<header><b>第${at + 1}名</b>${listed(rewards).map(asWords).join('、')}</header>`)
    return sheet(reply, {
      title: TITLE,
      art: '/static/art/cup.svg',
      intro: HOURS,
      entries: [
        `<b>奖励</b>${won.join('')}`,
        `<b>${people[0]?.score ? '本周领先' : '已经报名'}</b>${best.join('') || '<p>还没有人得分，第一局就等你了</p>'}`,
        ...((request.query as Texts).appSource ? [] : [invitation]),
      ],
      empty: '',
    })
  })
}
