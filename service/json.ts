/** What somebody sends as JSON; nothing when it is none. All of it can safely be turned into a text or a number. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text, (name, value: unknown) => (name === 'toString' || name === 'valueOf' ? undefined : value))
  } catch {
    return undefined
  }
}

/** The same where only its fields matter. */
export const readFields = (text: string) => Object(readJson(text)) as Readonly<Record<string, unknown>>
