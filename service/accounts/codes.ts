import { randomInt } from 'node:crypto'
import { Refusal } from '../api'
import { deliver } from '../outbox/outbox'
import { HOUR, MINUTE, steadyNow } from '../time'
import { beginGuess, guessedRight, guessedWrong, pairOf, settleIn } from './guesses'
import { Limit } from './limits'

/** What a code is for, and what its message says. A code for one thing opens no other. */
const purposes = {
  signIn: '登录验证码',
  bind: '绑定手机验证码',
  delete: '注销账号验证码',
  register: '注册验证码',
  reset: '重设密码验证码',
} as const
type Purpose = keyof typeof purposes

const LIFE = 5 * MINUTE
const PAUSE = MINUTE
const TRIES = 5

interface Code {
  digits: string
  sentAt: number
  /** Who asked for it last. */
  asker: string
  /** Wrong tries, by who guesses: nobody can spoil the code for its owner. */
  wrong: Map<string, number>
}
const codes = new Map<string, Code>()
const keyOf = (purpose: Purpose, to: string) => `${purpose} ${to}`

/** Messages are limited by who asks, never by the number alone: else anybody could keep its owner from getting any. */
const messagesBetween = new Limit(10, HOUR, '验证码发送次数过多，请稍后再试')
const messagesFrom = new Limit(300, HOUR, '验证码发送次数过多，请稍后再试')

/** Whether an address gets no more messages for now. */
export const hasNoMessagesLeft = (ip: string) => messagesFrom.isSpent(ip)

/** The code that was sent in the last minutes. */
function freshCode(key: string) {
  const now = steadyNow()
  for (const [old, { sentAt }] of codes) if (now - sentAt > LIFE) codes.delete(old)
  return codes.get(key)
}

/**
 * Sends a code. With `notice`, that text goes out in its place: then whoever asks learns nothing, and the owner of the address does.
 * While a code is fresh, the same one is sent again: whoever asks can't spoil the one that its owner is typing.
 */
export function sendCode(purpose: Purpose, to: string, ip: string, notice?: string): Promise<void> {
  const key = keyOf(purpose, to)
  const before = freshCode(key)
  const now = steadyNow()
  const wait = before ? PAUSE - (now - before.sentAt) : 0
  // What is on its way serves whoever holds the phone.
  if (wait > 0 && before!.asker !== ip) return Promise.resolve()
  // The app lets nobody ask again so soon: the answer to the first time was lost.
  if (wait > PAUSE / 2) return Promise.resolve()
  if (wait > 0) throw new Refusal(`请${Math.ceil(wait / 1000)}秒后再试`)
  messagesFrom.spend(ip)
  messagesBetween.spend(pairOf(ip, to))
  const digits = before?.digits ?? String(randomInt(10_000)).padStart(4, '0')
  const wrong = before?.wrong ?? new Map<string, number>()
  wrong.delete(ip)
  codes.set(key, { digits, sentAt: now, asker: ip, wrong })
  const message = notice
    ? { code: '', text: notice }
    : { code: digits, text: `【Quelmora】${purposes[purpose]}：${digits}，5分钟内有效，请勿告诉他人。` }
  return deliver({ to, kind: purpose, ...message }).catch((error) => {
    // It never came, so another may be asked for at once.
    codes.delete(key)
    throw error
  })
}

/** Refuses a wrong code. The code stays good until `useCode` takes it. */
export function checkCode(purpose: Purpose, to: string, digits: string | undefined, ip: string) {
  const code = freshCode(keyOf(purpose, to))
  if (!code) throw new Refusal('验证码已失效，请重新获取')
  const wrong = code.wrong.get(ip) ?? 0
  if (wrong >= TRIES) throw new Refusal('错误次数过多，请重新获取验证码')
  beginGuess(ip, to)
  if (digits !== code.digits) {
    code.wrong.set(ip, wrong + 1)
    guessedWrong(ip, to)
    throw new Refusal(wrong + 1 < TRIES ? '验证码错误' : '错误次数过多，请重新获取验证码')
  }
  guessedRight(ip, to)
  code.wrong.delete(ip)
}

/** Refuses a wrong code, and takes a right one: it was good once. */
export function useCode(purpose: Purpose, to: string, digits: string | undefined, ip: string) {
  checkCode(purpose, to, digits, ip)
  codes.delete(keyOf(purpose, to))
  settleIn(ip, to)
}
