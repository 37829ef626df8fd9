import type { Endpoint, Host } from '../protocol/endpoint'
import type { Flag } from '../protocol/records'
import type { Changed } from '../protocol/replies'
import type { Account } from './accounts/account'

export { Refusal } from './refusal'

type Keys<In> = In extends unknown ? keyof In : never
/** What arrives for an operation: texts, and never sure to be there. */
export type Wire<In> = { readonly [K in Keys<In>]?: string }

/** Yes and no, as phones know them. */
export const flag = (yes: unknown): Flag => (yes ? 1 : 0)

/** The number that a text stands for; an empty one stands for none. */
export const numberIn = (text: string | undefined) => (text?.trim() ? Number(text) : NaN)
/** No list of numbers is this long. */
const LONGEST = 1000
/** The numbers of a list such as "1,2,3". */
export const numbersIn = (text = '') => text.split(',', LONGEST).filter(Boolean).map(numberIn)

/** Who asks, as the session says. */
export interface Asker {
  account: Account
}

export interface Answer {
  errno: number
  payload?: unknown
  usermsg?: string
  data?: unknown
  changed?: Changed
}

/** A good outcome other than the first one, such as "joined at once" where 200 means "applied". */
export class Otherwise<Payload> {
  constructor(
    readonly errno: number,
    readonly payload: Payload,
    readonly usermsg = '',
  ) {}
}

/** A whole reply, its envelope included, that was written out before: for what many ask again and again. */
export class Written {
  constructor(readonly text: string) {}
}
/** How a good reply of each host begins. */
export const good: Record<Host, string> = { main: '{"error":{"errno":200,"errmsg":"","usermsg":""}', im: '{"code":200,"message":""' }
/** The answer to a phone that has all of it already. */
export const PING = new Written(`${good.im},"data":"ping"}`)

type Result<Out> = Out | Written | Otherwise<Partial<Out>> | Promise<Out | Otherwise<Partial<Out>>>

export interface Visit {
  /** Where the request came from: one for a whole household, or a school. */
  ip: string
  /** Gives the visitor a session, or takes it. */
  setSession(token: string | undefined): void
}

export interface Operation {
  endpoint: Endpoint<never, unknown>
  needsSession: boolean
  run(params: Record<string, string | undefined>, asker: Asker | undefined, visit: Visit): unknown
}

/** All operations by address; several can share one and differ in their fixed keys. */
export const operations = new Map<string, Operation[]>()

const demands = ({ endpoint }: Operation) => Object.keys(endpoint.fixed ?? {}).length

const add = (operation: Operation) => {
  const path = `/${operation.endpoint.path.replace(/^\//, '')}`
  const sharing = [...(operations.get(path) ?? []), operation]
  // Who asks for certain keys comes before who takes anything.
  operations.set(
    path,
    sharing.sort((one, other) => demands(other) - demands(one)),
  )
}

/** What a text from outside stands for; it refuses what can't be meant. */
export type Shape<Value> = (text: string | undefined) => Value
type Shapes<In> = { readonly [K in Keys<In>]?: Shape<unknown> }
type Shaped<S> = { readonly [K in keyof S]: S[K] extends Shape<infer Value> ? Value : never }

type Answering<Given, Out> = (given: Given, asker: Asker, visit: Visit) => Result<Out>

/** Answers an operation for whoever is signed in. With shapes, what was given arrives as what it stands for. */
export function serve<In, Out, S extends Shapes<In>>(endpoint: Endpoint<In, Out>, shapes: S, answer: Answering<Shaped<S>, Out>): void
export function serve<In, Out>(endpoint: Endpoint<In, Out>, answer: Answering<Wire<In>, Out>): void
export function serve<Out>(endpoint: Endpoint<never, Out>, first: object, second?: Answering<never, Out>) {
  const answer = (second ?? first) as Answering<unknown, Out>
  const shapes = Object.entries(second ? (first as Record<string, Shape<unknown>>) : {})
  const read = (params: Record<string, string | undefined>) =>
    second ? Object.fromEntries(shapes.map(([key, shape]) => [key, shape(params[key])])) : params
  add({ endpoint, needsSession: true, run: (params, asker, visit) => answer(read(params), asker!, visit) })
}

/** Answers an operation for anybody. */
export function serveAll<In, Out>(
  endpoint: Endpoint<In, Out>,
  answer: (params: Wire<In>, asker: Asker | undefined, visit: Visit) => Result<Out>,
) {
  add({ endpoint, needsSession: false, run: (params, asker, visit) => answer(params as Wire<In>, asker, visit) })
}
