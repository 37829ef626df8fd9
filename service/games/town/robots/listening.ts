import type { Phase } from '../../game'
import type { Memory, Whisper } from '../../talk'

/** How robots understand what people write. */

const numerals = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二']
const toSeat = (text: string) => (/\d/.test(text) ? Number(text) : numerals.indexOf(text) + 1) - 1

/** The seats that a text names: "3号", "三号". */
export const seatsNamed = (text: string): number[] => [...new Set([...text.matchAll(/(\d{1,2}|十?[一二三四五六七八九十])\s*号/g)].map(([, number]) => toSeat(number!)))]

/** An answer may also be bare numbers: "3 5". */
export function seatsChosen(text: string): number[] {
  const named = seatsNamed(text)
  return named.length ? named : [...new Set((text.match(/\d{1,2}/g) ?? []).map(toSeat))]
}

export const isQuestion = (text: string) => /[?？]|请|谁|哪|选/.test(text)
/** Something that the storyteller lets a player know: about seats, or a number, or whether there is somebody. */
export const isNews = (text: string) => !isQuestion(text) && /\d|号|有/.test(text)
export const isAccusing = (text: string) => !text.includes('没有') && /怀疑|可疑|坏人|恶魔|爪牙|邪恶|说谎|不对劲|投毒者|男爵|间谍|红唇女郎/.test(text)

/** The conversation of two. */
export const between = ({ whispers }: Memory, one: number, other: number): Whisper[] =>
  whispers.filter(({ from, to }) => (from === one && to === other) || (from === other && to === one))

/** What was said since this phase began. */
export const sinceThen = ({ since }: Phase, whispers: Whisper[]) => whispers.filter(({ at }) => at >= since)
