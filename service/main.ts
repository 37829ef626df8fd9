import { networkInterfaces } from 'node:os'
import './operations'
import { createServer } from './http/server'
import { settings } from './settings'

const server = await createServer({ live: process.argv.includes('--live') })
await server.listen({ port: settings.port, host: settings.host })

const nearby = Object.values(networkInterfaces()).flat().find((card) => card?.family === 'IPv4' && !card.internal)
console.log(`\n  Quelmora is open:  http://localhost:${settings.port}`)
if (nearby && settings.host === '0.0.0.0') console.log(`  On this network:   http://${nearby.address}:${settings.port}`)
console.log(`  Codes it "sent":   http://localhost:${settings.port}/outbox\n`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => void server.close().then(() => process.exit(0)))
