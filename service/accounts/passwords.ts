import { randomBytes, scrypt, type ScryptOptions, timingSafeEqual } from 'node:crypto'
import { Refusal } from '../api'

const COST: ScryptOptions = { N: 16_384, r: 8, p: 1 }
const LENGTH = 32
const LONGEST = 16

const digest = (password: string, salt: Buffer) =>
  new Promise<Buffer>((done, fail) =>
    // One character more is enough to be wrong; an endless text would keep everybody waiting.
    scrypt(password.slice(0, LONGEST + 1).normalize(), salt, LENGTH, COST, (error, key) => (error ? fail(error) : done(key))),
  )

/** What is kept of a password: a salt of its own and a digest that takes long to compute. */
export async function hashPassword(password: string) {
  const salt = randomBytes(16)
  return `${salt.toString('base64url')}.${(await digest(password, salt)).toString('base64url')}`
}

/** Somebody without a password takes as long to refuse as somebody with another one. */
const nobody = `${'A'.repeat(22)}.${'A'.repeat(43)}`

export async function isPassword(password: string, kept: string | null | undefined) {
  const [salt, key] = (kept ?? nobody).split('.').map((part) => Buffer.from(part, 'base64url')) as [Buffer, Buffer]
  return timingSafeEqual(await digest(password, salt), key) && Boolean(kept)
}

/** A new password that was typed twice, or a refusal that says what is wrong with it. */
export function newPassword(password = '', again = '') {
  if (password.length < 6) throw new Refusal('密码长度至少6位')
  if (password.length > LONGEST) throw new Refusal(`密码最多${LONGEST}位`)
  if (password !== again) throw new Refusal('两次输入的密码不一致')
  return password
}
