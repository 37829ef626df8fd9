import type { FastifyInstance } from 'fastify'
import { renderUnicodeCompact } from 'uqr'
import type { Certificate } from './certificate'

const CERTIFICATE = '/lan.crt'

/** White on black, whatever the terminal likes. */
const drawn = (address: string) =>
  renderUnicodeCompact(address, { border: 2 })
    .split('\n')
    .map((line) => `  \x1b[97;40m${line}\x1b[0m`)
    .join('\n')

/** Hands out the certificate. Phones warn of one that they don't know, and iPhones must have it installed before they let voices through. */
export const mountCertificate = (server: FastifyInstance, { cert }: Certificate) =>
  server.get(CERTIFICATE, (_request, reply) => reply.type('application/x-x509-ca-cert').send(cert))

export const invitation = (address: string) => `
  Friends on this network scan this, or open ${address}

${drawn(address)}

  Their browser warns of an unknown certificate: that is yours, they can go on.
  iPhones talk after installing it from ${address}${CERTIFICATE}
  and trusting it under Settings > General > About > Certificate Trust Settings.
`
