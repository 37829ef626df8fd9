/** Whoever turns a record into a text or a number asks these of it; sent along, they are no functions. */
const taken = ['toString', 'valueOf']

/** No phone sends records within records within so many others. */
const DEEPEST = 50

/** Looks at records alone, as a text can hold tens of thousands of numbers. */
function tame(value: unknown, depth = 0) {
  if (depth > DEEPEST) throw new RangeError('too deep')
  const parts: unknown[] = Array.isArray(value) ? value : Object.values(Object(value))
  if (parts !== value) for (const name of taken) if (Object.hasOwn(Object(value), name)) Reflect.deleteProperty(Object(value), name)
  for (const part of parts) if (typeof part === 'object' && part) tame(part, depth + 1)
}

/** What somebody sends as JSON; nothing when it is none. All of it can safely be turned into a text or a number. */
export function readJson(text: string): unknown {
  try {
    const value: unknown = JSON.parse(text)
    tame(value)
    return value
  } catch {
    return undefined
  }
}

/** The fields of what somebody sends as JSON; none when it has none. */
export const readFields = (text: string) => Object(readJson(text)) as Readonly<Record<string, unknown>>
