import { numberIn, Refusal, type Shape } from './api'
import { readFields } from './json'

/** What comes from outside gets its shape where it enters: `serve(operation, { gId: id, type: oneOf(1, 2) }, …)`. */

const unreadable = () => new Refusal('请求无法识别')

/** The number of a room, a game or a person, of a seat or of how many. */
export const id: Shape<number> = (text) => {
  const number = numberIn(text)
  if (!Number.isSafeInteger(number) || number < 0) throw unreadable()
  return number
}

/** One of a few numbers or words. */
export const oneOf =
  <Value extends string | number>(...values: Value[]): Shape<Value> =>
  (text) => {
    const found = values.find((value) => String(value) === text)
    if (found === undefined) throw unreadable()
    return found
  }

/** The fields of JSON. */
export const fields: Shape<Readonly<Record<string, unknown>>> = (text = '') => readFields(text)

/** Words, cut off where they are too long. */
export const words =
  (longest: number): Shape<string> =>
  (text = '') =>
    text.slice(0, longest)
