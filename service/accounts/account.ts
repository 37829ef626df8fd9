import { randomBytes } from 'node:crypto'
import type { AccountId, Flag, Sex } from '../../protocol/records'
import { addColumns, db, insert, onCommit, onRollback, row, run, together, upgrade, type Value } from '../database'
import { attempt } from '../trouble'

/** One person, or a robot that plays like one. */
export interface Account {
  uId: AccountId
  /** The public number, the only name that other players get. */
  korvaneId: number
  robot: Flag
  createdAt: number

  phone: string | null
  mail: string | null
  password: string | null
  /** Who the player is to the messengers they sign in with. */
  wechat: string | null
  qq: string | null
  apple: string | null

  /** The profile was completed. */
  registered: Flag
  nickName: string
  sex: Sex
  birthday: string
  signature: string
  position: string
  /** The player has said where they are: no phone knows better. */
  placed: Flag
  portrait: string
  frame: string
  /** The card and the animation that announce the player in a room. */
  entrance: string
  effect: string
  /** The ring around the portrait of whoever speaks. */
  speak: string
  /** The place in which rooms that the player opens begin. */
  room: string

  /** What the ledger adds up to. */
  coins: number
  goldCoins: number
  earnings: number
  charm: number
  wealth: number
  experience: number
  games: number
  wins: number
  familyId: number

  realNameVerified: Flag
  /** When a player who was not yet of age will be; 0 for all others. */
  adultAt: number
  /** When a password was reset or a phone was bound last. */
  securedAt: number
  /** 1 teenager mode on, 2 off. */
  young: 1 | 2
  youngPassword: string | null
  creditScore: number
  /** The player has passed the quiz on how to speak. */
  creditContro: Flag
  /** The last day on which the player was here, as `dayOf` counts them. */
  visited: number
  sexChanged: Flag
  /** Has said, after signing in for the first time, how much help the game needs to give. */
  taught: Flag
}

/** Diamonds, gold diamonds, and what gifts have earned. */
export type Purse = Pick<Account, 'coins' | 'goldCoins' | 'earnings'>
/** Everything about a person but their money, which has a ledger of its own. */
export type Details = Partial<Omit<Account, keyof Purse>>

const columns: Record<keyof Account, string> = {
  uId: 'text primary key',
  korvaneId: 'integer not null unique',
  robot: 'integer not null default 0',
  createdAt: 'integer not null',
  phone: 'text unique',
  mail: 'text unique collate nocase',
  password: 'text',
  wechat: 'text unique',
  qq: 'text unique',
  apple: 'text unique',
  registered: 'integer not null default 0',
  nickName: "text not null default ''",
  sex: 'integer not null default 0',
  birthday: "text not null default ''",
  signature: "text not null default ''",
  position: "text not null default ''",
  placed: 'integer not null default 0',
  portrait: "text not null default ''",
  frame: "text not null default ''",
  entrance: "text not null default ''",
  effect: "text not null default ''",
  speak: "text not null default ''",
  room: "text not null default ''",
  coins: 'integer not null default 0',
  goldCoins: 'integer not null default 0',
  earnings: 'integer not null default 0',
  charm: 'integer not null default 0',
  wealth: 'integer not null default 0',
  experience: 'integer not null default 0',
  games: 'integer not null default 0',
  wins: 'integer not null default 0',
  familyId: 'integer not null default 0',
  realNameVerified: 'integer not null default 0',
  adultAt: 'integer not null default 0',
  securedAt: 'integer not null default 0',
  young: 'integer not null default 2',
  youngPassword: 'text',
  creditScore: 'integer not null default 100',
  creditContro: 'integer not null default 0',
  visited: 'integer not null default 0',
  sexChanged: 'integer not null default 0',
  taught: 'integer not null default 0',
}

db.exec(`create table if not exists accounts (${Object.entries(columns).map(([name, type]) => `${name} ${type}`)})`)
// What is unique can't be added later.
addColumns(
  'accounts',
  Object.fromEntries(Object.entries(columns).map(([name, type]) => [name, type.replace(/ unique| collate nocase/g, '')])),
)

/** Everybody who was asked for since the start: one object for each person, shared by all who hold it. */
const inMemory = new Map<AccountId, Account>()

const keep = (found: Account | undefined) => {
  if (!found) return undefined
  const held = inMemory.get(found.uId)
  if (held) return held
  inMemory.set(found.uId, found)
  return found
}

export const accountOf = (uId: AccountId) => inMemory.get(uId) ?? keep(row<Account>('select * from accounts where uId = ?', uId))

export const findAccount = (by: 'phone' | 'mail' | 'wechat' | 'qq' | 'apple' | 'korvaneId', value: string | number) =>
  keep(row<Account>(`select * from accounts where ${by} = ?`, value))

/** Public numbers have at least six digits and are given in turn. That of a deleted account is never somebody else's. */
upgrade(
  'accounts',
  `create table publicNumbers (last integer not null);
   insert into publicNumbers select coalesce(max(korvaneId), 10000) from accounts`,
  'update publicNumbers set last = max(last, 100000)',
)
if (!row('select 1 from publicNumbers')) run('insert into publicNumbers select max(100000, coalesce(max(korvaneId), 0)) from accounts')
const nextNumber = () => row<{ last: number }>('update publicNumbers set last = last + 1 returning last')!.last

export function createAccount(given: Details): Account {
  const fields: Details = { uId: randomBytes(12).toString('hex'), korvaneId: nextNumber(), createdAt: Date.now(), ...given }
  insert('accounts', fields as Record<string, Value>)
  onRollback(() => inMemory.delete(fields.uId!))
  return accountOf(fields.uId!)!
}

type Listener = (account: Account, before: Partial<Account>) => void
const listeners: Listener[] = []
/** Tells whenever something about a person changed, and how that was before. */
export const onAccountChange = (listener: Listener) => void listeners.push(listener)

function change(account: Account, fields: Partial<Account>) {
  const names = Object.keys(fields) as (keyof Account)[]
  if (!names.length) return
  const before = Object.fromEntries(names.map((name) => [name, account[name]]))
  // What follows from a change belongs to it.
  together(() => {
    run(`update accounts set ${names.map((name) => `${name} = ?`)} where uId = ?`, ...(Object.values(fields) as Value[]), account.uId)
    onRollback(() => {
      Object.assign(account, before)
      // Some write to the same full disk. That keeps nobody else from hearing it.
      for (const listener of listeners) attempt('Taking back', () => listener(account, {}))
    })
    Object.assign(account, fields)
    for (const listener of listeners) listener(account, before)
  })
}

export const changeAccount = (account: Account, details: Details) => change(account, details)
/** Changes what somebody holds. For the ledger alone: it knows the reason of every change. */
export const fillPurse = (account: Account, purse: Purse) => change(account, purse)

const farewells: ((account: Account) => void)[] = []
/** Tells that an account is about to go: what belongs to it goes with it. Whoever refuses keeps it here. */
export const onFarewell = (listener: (account: Account) => void) => void farewells.push(listener)

export function forgetAccount(account: Account) {
  together(() => {
    for (const listener of farewells) listener(account)
    run('delete from accounts where uId = ?', account.uId)
    onCommit(() => inMemory.delete(account.uId))
  })
}
