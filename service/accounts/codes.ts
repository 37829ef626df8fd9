import { randomInt } from 'node:crypto'
import { Refusal } from '../api'
import { deliver } from '../outbox/outbox'
import { DAY, HOUR, MINUTE } from '../time'
import { Limit } from './limits'

/** What a code is for, and what its message says. A code for one thing opens no other. */
const purposes = {
  signIn: '登录验证码',
  bind: '绑定手机验证码',
  delete: '注销账号验证码',
  register: '注册验证码',
  reset: '重设密码验证码',
} as const
export type Purpose = keyof typeof purposes

const LIFE = 5 * MINUTE
const PAUSE = MINUTE
const TRIES = 5

interface Code {
  digits: string
  sentAt: number
  wrong: number
}
const codes = new Map<string, Code>()
const keyOf = (purpose: Purpose, to: string) => `${purpose} ${to}`

// Five tries for each code are not enough: whoever asks for new codes all day would guess one in the end.
const messagesTo = new Limit(10, HOUR, '验证码发送次数过多，请稍后再试')
const messagesFrom = new Limit(100, HOUR, '验证码发送次数过多，请稍后再试')
const wrongFor = new Limit(20, DAY, '错误次数过多，请明天再试')
const wrongFrom = new Limit(50, HOUR, '错误次数过多，请稍后再试')

/** This address gets no more messages for now. */
export const hasNoMessagesLeft = (ip: string) => messagesFrom.isSpent(ip)

function forgetOld(now: number) {
  for (const [key, { sentAt }] of codes) if (now - sentAt > LIFE) codes.delete(key)
}

/**
 * Sends a new code, which ends the one before. With `notice`, that text goes out in its place:
 * then whoever asks learns nothing, and the owner of the address does.
 */
export function sendCode(purpose: Purpose, to: string, ip: string, notice?: string) {
  const now = Date.now()
  forgetOld(now)
  const wait = PAUSE - (now - (codes.get(keyOf(purpose, to))?.sentAt ?? 0))
  if (wait > 0) throw new Refusal(`请${Math.ceil(wait / 1000)}秒后再试`)
  messagesFrom.spend(ip)
  messagesTo.spend(to)
  const digits = String(randomInt(10_000)).padStart(4, '0')
  codes.set(keyOf(purpose, to), { digits, sentAt: now, wrong: 0 })
  const message = notice
    ? { code: '', text: notice }
    : { code: digits, text: `【Quelmora】${purposes[purpose]}：${digits}，5分钟内有效，请勿告诉他人。` }
  // At home a number is written without the country.
  deliver({ to: to.replace(/^\+86/, ''), kind: purpose, ...message })
}

/** Refuses a wrong code. The code stays good until `useCode` takes it. */
export function checkCode(purpose: Purpose, to: string, digits: string | undefined, ip: string) {
  const code = codes.get(keyOf(purpose, to))
  if (!code || Date.now() - code.sentAt > LIFE) throw new Refusal('验证码已失效，请重新获取')
  if (code.wrong >= TRIES) throw new Refusal('错误次数过多，请重新获取验证码')
  wrongFrom.spend(ip)
  wrongFor.spend(to)
  if (digits !== code.digits) {
    code.wrong++
    throw new Refusal(code.wrong < TRIES ? '验证码错误' : '错误次数过多，请重新获取验证码')
  }
  wrongFor.giveBack(to)
  wrongFrom.giveBack(ip)
}

/** Takes the code: it was good once. */
export function useCode(purpose: Purpose, to: string, digits: string | undefined, ip: string) {
  checkCode(purpose, to, digits, ip)
  codes.delete(keyOf(purpose, to))
}
