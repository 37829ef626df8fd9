/*
 * Checks how addresses are grouped into households, and whose address the server takes when a
 * proxy stands between.
 */
import { expect, it } from 'vitest'
import { settings } from '../settings'
import { householdOf } from './address'
import { createServer } from './server'

it.each([
  ['203.0.113.7', '203.0.113.7'],
  ['::ffff:203.0.113.7', '203.0.113.7'],
  ['2001:db8:1:2:aaaa:bbbb:cccc:dddd', '2001:db8:1:2'],
  ['2001:db8:1:2::9', '2001:db8:1:2'],
  ['2001:db8::9', '2001:db8:0:0'],
  ['::1', '0:0:0:0'],
  [undefined, ''],
])('%s counts as %s', (ip, household) => expect(householdOf(ip)).toBe(household))

/** Whom the service sees when this neighbour claims to speak for others. */
async function seen(proxies: string[], remoteAddress: string) {
  // Set before the server is created, so that each call gets a server built under its own list.
  settings.proxies = proxies
  const server = await createServer({ live: false })
  server.get('/who', ({ ip }) => ip)
  return (await server.inject({ url: '/who', remoteAddress, headers: { 'x-forwarded-for': '1.2.3.4, 5.6.7.8' } })).body
}

it('believes a proxy that the settings name, and no visitor who claims to speak for another', async () => {
  expect(await seen([], '127.0.0.1')).toBe('127.0.0.1')
  // The last address in the header is the one that called the named proxy; what stands before it
  // may be the visitor's own invention.
  expect(await seen(['127.0.0.1'], '127.0.0.1')).toBe('5.6.7.8')
  expect(await seen(['127.0.0.1'], '9.9.9.9')).toBe('9.9.9.9')
})
