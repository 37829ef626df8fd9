import { Refusal } from '../api'
import { Limit } from './limits'

/** Characters that show nothing, or turn and pile up what stands around them. */
const unseen = /(?!\u200d)[\p{Cc}\p{Cf}\p{Co}\p{Cs}\p{Cn}\u115f\u1160\u2800\u3164\uffa0]|(?<=\p{M}{2})\p{M}/gu
const visible = /[\p{L}\p{N}\p{P}\p{S}]/u

/** Nobody may write so much anywhere. Some texts of this length would take minutes to clean. */
const ENDLESS = 5000

function atMost(text: string, most: number, tooLong: string): string {
  if ([...text].length > most) throw new Refusal(tooLong)
  return text
}

/** What a player wrote, as others may see it: one line, nothing invisible, and not longer than allowed. */
export function cleanText(text: string, most: number, tooLong: string): string {
  if (text.length > ENDLESS) throw new Refusal(tooLong)
  const clean = text.normalize('NFC').replace(/\s+/g, ' ').replace(unseen, '').trim()
  return visible.test(clean) ? atMost(clean, most, tooLong) : ''
}

/** What a player wrote in several lines, as others may see it: nothing invisible, and not longer than allowed. */
export function cleanLines(text: string, most: number, tooLong: string): string {
  if (text.length > ENDLESS) throw new Refusal(tooLong)
  const lines = text.split(/\r\n?|\n/).map((line) => cleanText(line, most, tooLong))
  return atMost(
    lines
      .join('\n')
      .replace(/\n{3,}/g, '\n\n')
      .trim(),
    most,
    tooLong,
  )
}

/** One line of chat, wherever it is said. */
export function lineOf(text: string, longest = 100): string {
  const line = cleanText(text, longest, `最多${longest}个字`)
  if (!line) throw new Refusal('说点什么吧')
  return line
}

/** How fast somebody may write, wherever it is. A flood of lines would bury what others say, and push the story out of the record. */
export const typing = new Limit(20, 10_000, '说得太快了，休息一下吧')

export function nickNameOf(text: string): string {
  const name = cleanText(text, 10, '昵称最多10个字')
  if (!name) throw new Refusal('请填写昵称')
  return name
}

export const signatureOf = (text: string) => cleanText(text, 60, '签名最多60个字')

export const positionOf = (text: string) => cleanText(text, 40, '位置最多40个字')

/** A birthday: a day that exists and is over, or a refusal. */
export function birthdayOf(text: string): string {
  const day = /^\d{4}-\d{2}-\d{2}$/.test(text) ? new Date(`${text}T00:00:00Z`) : undefined
  const exists = day && !Number.isNaN(day.getTime()) && day.toISOString().startsWith(text)
  if (!exists || text < '1900-01-01' || day.getTime() > Date.now()) throw new Refusal('请选择正确的生日')
  return text
}
