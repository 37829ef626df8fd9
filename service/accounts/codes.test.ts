/*
 * Follows codes from sending to taking on fake time, both for the owner of a phone and for whoever
 * guesses. Codes, message limits and counts of guesses stay in memory from one test to the next.
 * So each test gets a new phone, and tests that use up the guesses of an address bring addresses
 * of their own.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { outbox } from '../outbox/outbox'
import { checkCode, sendCode, useCode } from './codes'

const HERE = '10.0.0.1'
let count = 0
let phone: string

beforeEach(() => {
  vi.useFakeTimers()
  phone = `+8613800000${String(++count).padStart(3, '0')}`
})
afterEach(() => vi.useRealTimers())

/**
 * `sendCode` throws a refusal at once, not through its promise, so `expect(send).toThrow` can
 * catch it. Where it quietly sends nothing, the message before is read again.
 */
const send = () => {
  void sendCode('signIn', phone, HERE)
  return outbox[0]!.code
}
/**
 * The next number, so it never matches: 0041 gives 0042, and 9999 gives 0000.
 */
const wrong = (code: string) => String((Number(code) + 1) % 10_000).padStart(4, '0')
const minutes = (n: number) => vi.advanceTimersByTime(n * 60_000)

it('is good once, for five minutes and for one purpose', () => {
  let code = send()
  expect(code).toMatch(/^\d{4}$/)
  expect(() => useCode('delete', phone, code, HERE)).toThrow('已失效')
  useCode('signIn', phone, code, HERE)
  expect(() => useCode('signIn', phone, code, HERE)).toThrow('已失效')

  minutes(1)
  code = send()
  minutes(4.9)
  checkCode('signIn', phone, code, HERE)
  minutes(0.2)
  expect(() => checkCode('signIn', phone, code, HERE)).toThrow('已失效')
})

it('locks after five wrong tries, even for the right digits', () => {
  const code = send()
  for (let i = 0; i < 4; i++) expect(() => useCode('signIn', phone, wrong(code), HERE)).toThrow('验证码错误')
  // The fifth wrong try already brings the other message, as 4 + 1 is no longer below five. After
  // that the digits aren't even compared.
  expect(() => useCode('signIn', phone, wrong(code), HERE)).toThrow('错误次数过多')
  expect(() => useCode('signIn', phone, code, HERE)).toThrow('错误次数过多')
})

it('is sent again after a minute, and the message before is still good', () => {
  const first = send()
  const sent = outbox.length
  // Only somebody who never heard that it was sent asks again at once.
  expect(send()).toBe(first)
  expect(outbox).toHaveLength(sent)
  minutes(0.5)
  // Half of the pause is left, 60 − 30 = 30 seconds. With more than half left the request is
  // passed over in silence; from here on it is refused.
  expect(send).toThrow('请30秒后再试')
  minutes(0.5)
  const second = send()
  for (const code of [first, second]) checkCode('signIn', phone, code, HERE)
})

it('opens to its owner whatever somebody else guesses and asks for', () => {
  const foe = '10.0.0.9'
  // Every new message clears the foe's own five tries, but it repeats the same digits. That is why
  // the owner's code still works at the end.
  for (let i = 0; i < 5; i++, minutes(1)) {
    void sendCode('signIn', phone, foe)
    for (let n = 0; n < 6; n++) expect(() => checkCode('signIn', phone, 'none', foe)).toThrow()
  }
  const code = send()
  minutes(1)
  void sendCode('signIn', phone, foe)
  // The message that is on its way is as good as another.
  expect(send).not.toThrow()
  useCode('signIn', phone, code, HERE)
})

it('opens only where its owner was before, once a hundred wrong tries came from everywhere', () => {
  useCode('signIn', phone, send(), HERE)
  minutes(1)
  const code = send()
  // One address is locked after five tries, so a hundred take twenty addresses. From then on a new
  // address is refused even with the right digits.
  for (let foe = 0; foe < 20; foe++) for (let n = 0; n < 5; n++) expect(() => checkCode('signIn', phone, 'none', `10.9.0.${foe}`)).toThrow()
  expect(() => checkCode('signIn', phone, code, '10.9.1.1')).toThrow('请明天再试')
  useCode('signIn', phone, code, HERE)
})

it('opens to its owner although somebody guesses from thousands of addresses of one line', () => {
  const code = send()
  // These are 500 wrong tries, but the addresses share their first groups and count as one line.
  // HERE gets in without having signed in before, unlike in the test above.
  for (let foe = 0; foe < 100; foe++)
    for (let n = 0; n < 5; n++) expect(() => checkCode('signIn', phone, 'none', `2001:db8:5:${foe}`)).toThrow()
  expect(() => checkCode('signIn', phone, code, '2001:db8:5:fff')).toThrow('请明天再试')
  useCode('signIn', phone, code, HERE)
})

it('works on when the clock of the service is set back', () => {
  const code = send()
  // By the set-back clock the code would be a day younger than nothing, and would outlive its five
  // minutes by that day.
  vi.setSystemTime(Date.now() - 86_400_000)
  checkCode('signIn', phone, code, HERE)
  minutes(1)
  expect(send()).toBe(code)
  minutes(5.1)
  expect(() => useCode('signIn', phone, code, HERE)).toThrow('已失效')
})

it('gives nobody a day of guessing: twenty wrong tries in all, whatever the codes', () => {
  // Each `send` clears the five tries of the code, so only a count that outlasts the codes can
  // refuse after 4 × 5 = 20.
  for (let i = 0; i < 4; i++) {
    const code = send()
    for (let n = 0; n < 5; n++) expect(() => useCode('signIn', phone, wrong(code), HERE)).toThrow()
    minutes(1)
  }
  const code = send()
  expect(() => useCode('signIn', phone, code, HERE)).toThrow('请明天再试')
})

/** A code is sent there, and these digits are tried. */
const tried = (to: string, from: string, digits = wrong) => {
  void sendCode('signIn', to, from)
  const right = outbox[0]!.code
  return () => useCode('signIn', to, digits(right), from)
}
const right = (code: string) => code

describe('guesses at many numbers', () => {
  it('end after a hundred but for two an hour, count nobody who got there in the end, and shut nobody out for a day', () => {
    const from = '10.7.7.7'
    for (let n = 0; n < 120; n++) {
      const to = `+861370000${1000 + n}`
      expect(tried(to, from)).toThrow('验证码错误')
      // Also with the next code
      if (n % 2) minutes(1)
      tried(to, from, right)()
    }
    for (let n = 0; n < 100; n++, minutes(1)) expect(tried(`+861360000${1000 + n}`, from)).toThrow('验证码错误')
    minutes(120)
    // Two hours of rest leave room for just two wrong tries. The third number is refused although
    // its digits are right.
    for (let n = 0; n < 2; n++) expect(tried(`+861350000${1000 + n}`, from)).toThrow('验证码错误')
    const late = tried('+8613500001002', from, right)
    for (let n = 0; n < 25; n++) expect(late).toThrow('稍后再试')
    // Whoever was here before is at home.
    tried('+8613700001000', from, right)()
    minutes(60)
    // Forty right codes pass at one moment, so success doesn't use up the two an hour.
    for (let n = 0; n < 40; n++) tried(`+861350000${1000 + n}`, from, right)()
  })

  it('gain little from thousands of addresses of one line', () => {
    // Each address guesses once, so only a count for the whole line can refuse the next.
    for (let n = 0; n < 400; n++) expect(tried(`+861340000${1000 + n}`, `2001:db8:6:${n}`)).toThrow('验证码错误')
    expect(tried('+8613300001000', '2001:db8:6:fff')).toThrow('稍后再试')
  })
})

it('floods no phone', () => {
  // The minute between messages keeps the pause out of it: the eleventh within the hour fails by
  // number alone.
  for (let i = 0; i < 10; i++, minutes(1)) send()
  expect(send).toThrow('发送次数过多')
})
