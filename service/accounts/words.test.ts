/*
 * Tables of given and expected values fix how nicknames, birthdays and phone numbers are
 * normalised or refused, and one timed case bounds the work on huge texts.
 */
import { expect, it } from 'vitest'
import { phoneOf } from './contacts'
import { isPassword } from './passwords'
import { birthdayOf, nickNameOf } from './words'

// NFC first merges e with one accent. Of the other 29 the first two stay, since a mark is dropped
// only when two marks stand before it.
it.each([
  ['想象力的猕猴桃', '想象力的猕猴桃'],
  ['  Juzi   77 ', 'Juzi 77'],
  ['a\nb\u0000c\u202ed\u200b', 'a bcd'],
  ['👩‍👩‍👧', '👩‍👩‍👧'],
  [`e${'\u0301'.repeat(30)}`, 'é\u0301\u0301'],
])('nickname %j stands as %j', (given, kept) => expect(nickNameOf(given)).toBe(kept))

// U+3164 counts as a letter, so it must be removed before the check for something visible; U+200D
// survives the removal and fails that check.
it.each([
  ['', '请填写昵称'],
  ['\u3164\u3164', '请填写昵称'],
  ['\u200d', '请填写昵称'],
  ['一二三四五六七八九十十', '最多10个字'],
])('nickname %j is refused', (given, why) => expect(() => nickNameOf(given)).toThrow(why))

it('keeps nobody waiting for endless texts', async () => {
  // Marks in non-canonical order make normalising costly; at 200,001 units the length check has to
  // refuse before it starts.
  const endless = `a${'\u0301'.repeat(100_000)}${'\u0327'.repeat(100_000)}`
  const start = performance.now()
  expect(() => nickNameOf(endless)).toThrow('最多10个字')
  expect(await isPassword(endless, undefined)).toBe(false)
  expect(performance.now() - start).toBeLessThan(5000)
})

// 2023-02-29 has the right form, but no date read from it prints as that same day.
it.each(['2023-02-29', '2000-2-1', '2999-01-01', '1899-12-31', 'x'])('nobody was born on %s', (day) =>
  expect(() => birthdayOf(day)).toThrow('生日'),
)

it.each([
  [undefined, '13800138000', '+8613800138000'],
  ['86', '138 0013 8000', '+8613800138000'],
  ['+1 - 268', '5551234', '+12685551234'],
])('phone %s %s is %s', (area, number, phone) => expect(phoneOf(area, number)).toBe(phone))

it.each([
  ['+86', '1380013800'],
  ['+86', '23800138000'],
  ['+44', ''],
  ['+44', '7911 1234x6'],
  ['x', '5551234'],
])('phone %s %s is refused', (area, number) => expect(() => phoneOf(area, number)).toThrow('手机号'))
