import { createHash, randomInt } from 'node:crypto'
import { Refusal } from '../api'
import { db, forget, row, run } from '../database'
import { deliver } from '../outbox/outbox'
import { DAY, HOUR, MINUTE, steadyNow } from '../time'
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

/**
 * Limits go by who asks and who guesses, never by the number alone: else anybody could lock its owner out.
 * Five tries for each code are not enough, for whoever asks for new codes all day would guess one in the end.
 */
const by = (ip: string, to: string) => `${ip} ${to}`
const messagesBetween = new Limit(10, HOUR, '验证码发送次数过多，请稍后再试')
const messagesFrom = new Limit(300, HOUR, '验证码发送次数过多，请稍后再试')
const wrongBetween = new Limit(20, DAY, '错误次数过多，请明天再试')

/**
 * One guess at each of many numbers opens one of them as surely as many guesses at one: a hundred a day open one in a hundred days.
 * Wrong ones count only where the right code never followed, and a whole school leaves few of these. Numbers that were opened from
 * an address before are counted apart: somebody who guesses at strangers' numbers shuts out nobody who is at home there.
 */
const wrongFrom = new Limit(100, DAY)
/** Beyond that, two an hour. A right code leaves its place to the next newcomer, so a school that somebody has shut gets in again, one by one. */
const wrongBeyond = new Limit(2, HOUR)
/** A line that brings thousands of addresses gains no more than a few. */
const wrongFromRange = new Limit(400, DAY, '错误次数过多，请稍后再试')

/**
 * Many addresses together would still guess one of ten thousand codes. When they have tried so often, a number opens
 * only where its owner has typed a right code before. A single line to the internet can bring thousands of the longer
 * addresses, all from one range: whoever has one shuts that range out, and not the owner.
 */
const wrongFor = new Limit(100, DAY)
const wrongNear = new Limit(40, DAY)
/** A short address is its own range. */
const rangeOf = (ip: string) => ip.split(':', 3).join(':')
db.exec('create table if not exists codePlaces (place text primary key, at integer not null)')
forget('delete from codePlaces where at < ?', 365)
const placeOf = (ip: string, to: string) => createHash('sha256').update(by(ip, to)).digest('base64url')
/** Whoever owns this number or mail has signed in from here before. */
const isKnown = (ip: string, to: string) => Boolean(row('select 1 from codePlaces where place = ?', placeOf(ip, to)))
export const settleIn = (ip: string, to: string) => void run('insert or replace into codePlaces values (?, ?)', placeOf(ip, to), Date.now())
/** What an address, or its range, is counted by when somebody there tries to get in: apart from strangers where the owner is at home. */
export const countedAs = (ip: string, to: string, from = ip) => (isKnown(ip, to) ? by(from, 'home') : from)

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
  messagesBetween.spend(by(ip, to))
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
  const pair = by(ip, to)
  if ((wrongFor.isSpent(to) || wrongNear.isSpent(by(rangeOf(ip), to))) && !isKnown(ip, to)) throw new Refusal('错误次数过多，请明天再试')
  const address = countedAs(ip, to)
  const range = countedAs(ip, to, rangeOf(ip))
  wrongBetween.spend(pair)
  if (!wrongFrom.take(address) && !wrongBeyond.take(address)) {
    // Nothing was tried.
    wrongBetween.giveBack(pair)
    throw new Refusal('错误次数过多，请稍后再试')
  }
  wrongFromRange.spend(range)
  if (digits !== code.digits) {
    code.wrong.set(ip, wrong + 1)
    wrongFor.take(to)
    wrongNear.take(by(rangeOf(ip), to))
    throw new Refusal(wrong + 1 < TRIES ? '验证码错误' : '错误次数过多，请重新获取验证码')
  }
  // Who mistyped and then got there was no guesser, and leaves nothing behind for others at the same address.
  const tries = wrongBetween.forget(pair)
  wrongFrom.giveBack(address, tries)
  wrongFromRange.giveBack(range, tries)
  code.wrong.delete(ip)
}

/** Refuses a wrong code, and takes a right one: it was good once. */
export function useCode(purpose: Purpose, to: string, digits: string | undefined, ip: string) {
  checkCode(purpose, to, digits, ip)
  codes.delete(keyOf(purpose, to))
  settleIn(ip, to)
}
