/*
 * Runs readLink() over texts that can open the app and compares the result: a room, a page with
 * its query, or nothing. The set of own origins is built while links.ts loads, so location and
 * config are replaced before the dynamic import.
 */
import { expect, it, vi } from 'vitest'

vi.stubGlobal('location', { origin: 'https://play.example' })
vi.mock('@/config', () => ({ config: { host: 'https://play.example', imHost: 'https://chat.example', musicUrl: 'https://cdn.example' } }))
const { readLink } = await import('./links')

const web = '/pages/affair/webView/webView'

// The query is written anew, so an address in it comes back percent-encoded. toEqual passes over
// undefined, so a missing t needs no mention.
it.each([
  ['/?roomId=31&t=7', { roomId: 31, t: 7 }],
  ['roomId=31', { roomId: 31 }],
  ['/?roomId=drop%20table', { roomId: 0 }],
  [`${web}?url=a&t=9`, { page: `${web}?url=a`, t: 9 }],
  ['/pages/commonly/set/set?t=9', { page: '/pages/commonly/set/set', t: 9 }],
  ['/pages/commonly/set/set', { page: '/pages/commonly/set/set' }],
  [
    `${web}?url=https://chat.example/korvane_static/group/index.html`,
    { page: `${web}?url=https%3A%2F%2Fchat.example%2Fkorvane_static%2Fgroup%2Findex.html` },
  ],
  ['/pages/game/game_dvn_ai/tutorial', { page: '/pages/game/game_dvn_ai/tutorial' }],
  ['', undefined],
  ['hello', undefined],
])('reads %s', (text, link) => expect(readLink(text)).toEqual(link))

// Browsers read // and /\ as the start of another host, and take what stands before @ as a user
// name.
it.each([
  `${web}?url=https://evil.example`,
  `${web}?url=//evil.example`,
  `${web}?url=/%5Cevil.example`,
  `${web}?url=%01java%0Ascript:alert(1)`,
  `${web}?url=data:text/html,x`,
  `${web}?url=https://play.example@evil.example`,
  '/pages/users/tailorImage/tailorImg?url=https://evil.example/a.jpg',
  '/pages/game/game_krv/index?gId=1',
  '/pages/GAME/game_krv/index?gId=1',
])('opens nothing for %s', (text) => expect(readLink(text)).toBeUndefined())
