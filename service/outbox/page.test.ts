/*
 * Checks who may open the outbox page, and that messages go to the sender instead once one is set.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { createServer } from '../http/server'
import { settings } from '../settings'
import { deliver } from './outbox'

const server = await createServer({ live: false })
afterAll(() => server.close())

const open = async (key: string, address = '127.0.0.1') =>
  (await server.inject({ url: `/outbox${key}`, remoteAddress: address, headers: { host: 'localhost:5280', accept: 'application/json' } }))
    .statusCode

it('opens to whoever has its key, and to no neighbour without it', async () => {
  expect(await open(`?key=${settings.outboxKey}`, '192.168.1.7')).toBe(200)
  // These come from this machine's own address and are still refused: being local opens nothing. A
  // key given twice fails although one of them is right.
  for (const key of ['', '?key=', '?key=wrong', `?key=${settings.outboxKey}&key=x`]) expect(await open(key)).toBe(403)
})

it('stays empty and shut where messages really go out, and tells when one does not', async () => {
  // The first delivery meets an empty but successful answer, the second a failed connection, which
  // `deliver` turns into a refusal.
  const sent = vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response()).mockRejectedValueOnce(new Error('no way'))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  settings.sender = 'http://sender.example'
  const message = { to: '+8613800000000', kind: 'signIn', code: '1234', text: '验证码1234' }
  await deliver(message)
  expect(sent.mock.calls[0]).toMatchObject(['http://sender.example', { body: '{"to":"+8613800000000","text":"验证码1234"}' }])
  await expect(deliver(message)).rejects.toThrow('发送失败')

  // A new server is needed, as `mountOutbox` looks at `settings.sender` only while mounting.
  const without = await createServer({ live: false })
  expect((await without.inject(`/outbox?key=${settings.outboxKey}`)).body).not.toContain('1234')
})
