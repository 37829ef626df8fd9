/*
 * Serves the app over https with a freshly made certificate, fetches one page while trusting
 * nothing but that certificate, then reads what the certificate claims.
 */
import { X509Certificate } from 'node:crypto'
import { get } from 'node:https'
import type { AddressInfo } from 'node:net'
import { expect, it } from 'vitest'
import { createServer } from '../http/server'
import { settings } from '../settings'
import { makeCertificate } from './certificate'

it('opens the app over https to whoever trusts it, at its own address alone', async () => {
  const certificate = makeCertificate('127.0.0.1')
  const server = await createServer({ live: false, certificate })
  await server.listen({ port: 0, host: '127.0.0.1' })
  const { port } = server.server.address() as AddressInfo
  // A failed request resolves with its error, so a refused handshake shows as a value that isn't
  // 200.
  const ask = (host: string) =>
    new Promise((answer) =>
      get({ host, port, path: `/outbox?key=${settings.outboxKey}`, ca: certificate.cert, agent: false }, ({ statusCode }) =>
        answer(statusCode),
      ).on('error', answer),
    )
  expect(await ask('127.0.0.1')).toBe(200)
  await server.close()

  const read = new X509Certificate(certificate.cert)
  expect([read.checkIP('127.0.0.1'), read.checkIP('192.168.0.7'), read.ca, read.verify(read.publicKey)]).toEqual([
    '127.0.0.1',
    undefined,
    true,
    true,
  ])
})
