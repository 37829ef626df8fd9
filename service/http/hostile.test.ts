/*
 * Feeds odd input to the service at two depths and accepts a refusal in words, but no crash. The
 * first test runs operations directly, past the dispatcher and its checks; the second goes through
 * the server, where parsing and routing can fail before an operation is reached.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { user } from '../../protocol/endpoints/user'
import { type Operation, operations, Refusal } from '../api'
import { deal, server, sitDown } from '../../tests/unit/table'

/** What nobody sends by accident. */
const values = [
  '',
  ' ',
  'NaN',
  '-1',
  '15',
  '1.5',
  '1e400',
  '0x10',
  '99999999999999999999',
  '__proto__',
  '_',
  'a\0b',
  '\ud83d',
  `'";--`,
  'x'.repeat(9000),
  '[null]',
  '{"max":{"toString":1}}',
  '{"max":8,"roleData":{"5":{"toString":1}}}',
  '[{"id":{"toString":1}}]',
  '[{"giftId":1,"giftCount":1,"yUId":{"toString":1}}]',
]

afterAll(() => server.close())

it('answers whatever anybody sends to any operation, before a game and in it, or refuses it in words', async () => {
  const table = await sitDown(5)
  const { room, teller, players, watcher } = table
  const broken: string[] = []

  async function attack({ endpoint, run }: Operation, { account }: typeof teller, value: string) {
    const known: Record<string, unknown> = { gId: room.round.gId, gameId: room.round.gId, zId: room.zId, ...endpoint.fixed }
    // Whatever field an operation reads has a value: ids of the room and fixed keys are right, so
    // that the call gets past the first lookups, and the rest is the hostile value.
    const given = new Proxy({}, { get: (_none, name) => String(known[name as string] ?? value) })
    try {
      await run(given, { account }, { ip: value, setSession: () => {} })
    } catch (error) {
      // A refusal is a proper answer. Others are gathered rather than thrown, so that one run
      // names all failures and `Promise.all` below doesn't stop at the first. The value is cut, as
      // one of them has 9000 signs.
      if (!(error instanceof Refusal)) broken.push(`${endpoint.path} ${value.slice(0, 50)}: ${error}`)
    }
  }
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const all = [...operations.values()].flat().filter(({ endpoint }) => endpoint !== user.getSysLogout)
  // The round without cards must come first, because dealing changes the table for good.
  for (const dealt of [false, true]) {
    if (dealt) await deal(table, [10, 11, 12, 3, 1])
    for (const who of [teller, players[0]!, watcher])
      for (const value of values) await Promise.all(all.map((operation) => attack(operation, who, value)))
  }
  expect(broken).toEqual([])
}, 30_000)

const asForm = 'application/x-www-form-urlencoded'
// Each row is method, address, content type and body. An empty type sends no such header, an empty
// body none at all.
it.each([
  ['GET', '/pay/apple/verify', '', ''],
  ['POST', '/pay/apple/verify', 'application/json', '{"orderId":{}}'],
  ['POST', '/pay/apple/verify', 'application/json', '{"orderId":[true]}'],
  ['POST', '/pay/apple/verify', 'application/json', 'null'],
  ['POST', '/pay/apple/verify', 'application/json', '{'],
  ['POST', '/pay/apple/verify', asForm, 'orderId=1&orderId=2&__proto__=3'],
  ['POST', '/pay/apple/verify', 'text/plain', 'orderId=1'],
  ['PUT', '/pay/apple/verify', asForm, ''],
  ['GET', '/u/userlistaction?actionType=search&korvaneId=1&korvaneId=2', '', ''],
  ['GET', '/not/there', '', ''],
  ['GET', '//', '', ''],
  ['GET', '/%', '', ''],
  ['GET', `/uploads/${'a'.repeat(200)}`, '', ''],
] as const)('%s %s %s %s is answered in plain words', async (method, url, type, payload) => {
  const { players } = await sitDown(5)
  const response = await server.inject({
    method,
    url,
    headers: { cookie: players[0]!.cookie, ...(type && { 'content-type': type }) },
    payload: payload || undefined,
  })
  const { error } = response.json<{ error: { usermsg: string } }>()
  expect(response.statusCode).toBeLessThan(500)
  // The dispatcher reports its own failures with status 200, so the status above can't show them.
  // These words stand in the message for a failure, and in no refusal of the dispatcher.
  expect(error.usermsg).not.toContain('开小差')
})
