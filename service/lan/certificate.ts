import { generateKeyPairSync, randomBytes, sign, X509Certificate } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { settings } from '../settings'
import { DAY } from '../time'
import { der, integer, octets, oid, sequence, text, time, yes } from './der'

export interface Certificate {
  key: string
  cert: string
}

/** The longest that phones accept. */
const LIFE = 820 * DAY

const ecdsaWithSha256 = sequence(oid('1.2.840.10045.4.3.2'))
const name = sequence(der(0x31, sequence(oid('2.5.4.3'), text('Quelmora'))))

const pem = (body: Buffer) =>
  `-----BEGIN CERTIFICATE-----\n${body.toString('base64').replace(/.{64}/g, '$&\n').trim()}\n-----END CERTIFICATE-----\n`

const extensions = (address: string) =>
  sequence(
    // Who it is for: this address, and this machine itself.
    sequence(
      oid('2.5.29.17'),
      octets(sequence(der(0x87, Buffer.from(address.split('.').map(Number))), der(0x82, Buffer.from('localhost')))),
    ),
    // A phone can be told to trust it, which it allows for authorities only.
    sequence(oid('2.5.29.19'), yes, octets(sequence(yes))),
    // It proves a web address and nothing else.
    sequence(oid('2.5.29.37'), octets(sequence(oid('1.3.6.1.5.5.7.3.1')))),
  )

/** A certificate that vouches for itself. */
export function makeCertificate(address: string): Certificate {
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const facts = sequence(
    der(0xa0, integer(Buffer.from([2]))),
    integer(randomBytes(16)),
    ecdsaWithSha256,
    name,
    sequence(time(new Date(Date.now() - DAY)), time(new Date(Date.now() + LIFE))),
    name,
    publicKey.export({ type: 'spki', format: 'der' }),
    der(0xa3, extensions(address)),
  )
  const signature = der(0x03, Buffer.alloc(1), sign('sha256', facts, privateKey))
  return { key: privateKey.export({ type: 'pkcs8', format: 'pem' }) as string, cert: pem(sequence(facts, ecdsaWithSha256, signature)) }
}

const stillGood = (cert: string, address: string) => {
  const known = new X509Certificate(cert)
  return Boolean(known.checkIP(address)) && Date.parse(known.validTo) > Date.now() + DAY
}

/** The certificate of this machine for this address: made once, and anew when it runs out or the address changes. */
export function certificateFor(address: string): Certificate {
  if (settings.data === ':memory:') return makeCertificate(address)
  const [keyFile, certFile] = [join(settings.data, 'lan.key'), join(settings.data, 'lan.crt')]
  if (existsSync(keyFile) && existsSync(certFile)) {
    const kept = { key: readFileSync(keyFile, 'utf8'), cert: readFileSync(certFile, 'utf8') }
    if (stillGood(kept.cert, address)) return kept
  }
  const fresh = makeCertificate(address)
  writeFileSync(keyFile, fresh.key, { mode: 0o600 })
  writeFileSync(certFile, fresh.cert)
  return fresh
}
