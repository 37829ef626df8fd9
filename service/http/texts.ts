import { readFields } from '../json'

/** What phones send, whichever way it is written: texts by their names. Of two with one name, the later one counts. */
export type Texts = Record<string, string | undefined>

export const textsInForm = (form: string): Texts => Object.fromEntries(new URLSearchParams(form))

const isPlain = (value: unknown) => typeof value === 'string' || typeof value === 'number'

export const textsInJson = (json: string): Texts =>
  Object.fromEntries(Object.entries(readFields(json)).flatMap(([name, value]) => (isPlain(value) ? [[name, String(value)]] : [])))
