import { createHash, randomBytes } from 'node:crypto'
import type { AccountId } from '../../protocol/records'
import type { Asker } from '../api'
import { db, onCommit, row, run } from '../database'
import { accountOf, onFarewell } from './account'

db.exec('create table if not exists sessions (digest text primary key, uId text not null unique, createdAt integer not null)')

/** The file on the disk holds digests: who reads it can't sign in with them. */
const digestOf = (token: string) => createHash('sha256').update(token).digest('base64url')

/** Whoever asked lately, by token, so that a poll costs no look into the database. */
const recent = new Map<string, Asker>()
const tokens = new Map<AccountId, string>()

/** Hears whether it was a sign-in elsewhere that ended the session. */
type Listener = (replaced: boolean) => void
const listeners = new Map<AccountId, Set<Listener>>()

/** Tells when somebody's session ends, for whatever reason: nothing may reach that phone any more. Answers how to stop listening. */
export function onSessionEnd(uId: AccountId, listener: Listener) {
  const own = listeners.get(uId) ?? new Set()
  listeners.set(uId, own.add(listener))
  return () => {
    own.delete(listener)
    if (!own.size && listeners.get(uId) === own) listeners.delete(uId)
  }
}

const shutOut = (uId: AccountId, replaced: boolean) =>
  onCommit(() => {
    recent.delete(tokens.get(uId) ?? '')
    tokens.delete(uId)
    const own = listeners.get(uId)
    listeners.delete(uId)
    own?.forEach((listener) => listener(replaced))
  })

/** Begins a session, which takes the place of the one before: one phone at a time. */
export function startSession(uId: AccountId): string {
  const token = randomBytes(32).toString('base64url')
  run('insert or replace into sessions values (?, ?, ?)', digestOf(token), uId, Date.now())
  shutOut(uId, true)
  return token
}

export function endSession(uId: AccountId) {
  run('delete from sessions where uId = ?', uId)
  shutOut(uId, false)
}
onFarewell(({ uId }) => endSession(uId))

export function askerOf(token: string | undefined): Asker | undefined {
  if (!token) return undefined
  const known = recent.get(token)
  if (known) return known
  const session = row<{ uId: AccountId }>('select uId from sessions where digest = ?', digestOf(token))
  const account = session && accountOf(session.uId)
  if (!account) return undefined
  const asker = { account }
  recent.set(token, asker)
  tokens.set(account.uId, token)
  return asker
}

const NAME = 'session='
/** Whatever else runs on this machine has cookies too, such as "user_session". */
const own = new RegExp(`(?:^|; *)${NAME}([^;]*)`)
export const tokenOf = (cookies = '') => own.exec(cookies)?.[1]

/** The cookie of a session. No script can read it and no other site can send it along, but for an app that is served abroad: there it belongs to that app's pages alone. */
export const sessionCookie = (token: string | undefined, { secure, abroad }: { secure: boolean; abroad: boolean }) =>
  `${NAME}${token ?? ''}; Path=/; HttpOnly; SameSite=${secure && abroad ? 'None; Partitioned' : 'Strict'}; Max-Age=${token ? 31_536_000 : 0}${secure ? '; Secure' : ''}`
