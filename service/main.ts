/*
 * Starts the service: finds this machine's network address, takes a certificate for it under
 * --lan, builds the server, listens and prints where it can be reached. The certificate has to
 * exist before the server is built, and its route is added before listening, after which Fastify
 * takes no more.
 */
import { networkInterfaces } from 'node:os'
import './operations'
import { createServer } from './http/server'
import { certificateFor } from './lan/certificate'
import { invitation, mountCertificate } from './lan/invite'
import { paysNothingOut } from './money/withdrawals'
import { settings } from './settings'
import { giveUp } from './trouble'

/**
 * The first outward IPv4 address; undefined without a network, and then no network address is
 * printed.
 */
const nearby = Object.values(networkInterfaces())
  .flat()
  .find((card) => card?.family === 'IPv4' && !card.internal)?.address
/** Phones lend a page their microphone only over https. */
const certificate = process.argv.includes('--lan') ? certificateFor(nearby ?? '127.0.0.1') : undefined

const server = await createServer({ live: process.argv.includes('--live'), certificate })
if (certificate) mountCertificate(server, certificate)
await server
  .listen({ port: settings.port, host: settings.host })
  .catch((error: NodeJS.ErrnoException) =>
    giveUp(
      error.code === 'EADDRINUSE'
        ? `Port ${settings.port} is taken. Is Quelmora running already? PORT chooses another one.`
        : error.message,
    ),
  )

const at = (host: string) => `${certificate ? 'https' : 'http'}://${host}:${settings.port}`
console.log(`\n  Quelmora is open:  ${at('localhost')}`)
if (nearby && settings.host === '0.0.0.0') console.log(`  On this network:   ${at(nearby)}`)
if (!settings.sender) console.log(`  Codes it "sent":   ${at('localhost')}/outbox?key=${settings.outboxKey}`)
if (paysNothingOut())
  console.log('  Nobody can withdraw: play money was taken in this data folder. Withdrawals need one that began without.')
console.log(certificate && nearby ? invitation(at(nearby)) : '')

// Closing runs the preClose hooks, which end lasting lines. With `once`, a second signal of the
// same kind ends the process at once.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => void server.close().then(() => process.exit(0)))
