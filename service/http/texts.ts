import { readFields } from '../json'

/** What phones send, whichever way it is written: texts by their names. Of two with one name, the later one counts. */
export type Texts = Record<string, string | undefined>

/** No phone sends as many fields. Reading tens of thousands of them would keep everybody else waiting. */
const MOST = 100

export const textsInForm = (form: string): Texts => Object.fromEntries(new URLSearchParams(form.split('&', MOST).join('&')))

const isPlain = (value: unknown) => typeof value === 'string' || typeof value === 'number'

export const textsInJson = (json: string): Texts =>
  Object.fromEntries(
    Object.entries(readFields(json))
      .slice(0, MOST)
      .flatMap(([name, value]) => (isPlain(value) ? [[name, String(value)]] : [])),
  )
