/**
 * How an operation of the servers is declared: once, here, for the app that calls it and the service that answers.
 *
 *   claimBox: main<{ boxId: number }, { bonusData: Bonus[] }>('GET task/taskreceiveactivitybox')
 *
 * reads: `claimBox` sends `boxId` to that address of the main host and gets `bonusData` back.
 * The path keeps the letter case and the leading slash that the servers know it by.
 */
type Method = 'GET' | 'POST'
export type Host = 'main' | 'im'
type Param = string | number | undefined
export type Params = Record<string, Param>

export interface Endpoint<In = Params, Out = unknown, H extends Host = Host> {
  readonly host: H
  readonly method: Method
  readonly path: string
  /** Keys that every call of this operation carries; they also tell operations of one address apart. */
  readonly fixed?: Readonly<Params>
  /** The call travels without the request signature. */
  readonly unsigned?: true
  /** Milliseconds after which the phone waits no longer, where that is not the usual time. */
  readonly patience?: number
  /** Never set: it only carries the types of what goes in and what comes out. */
  readonly types?: (params: In) => Out
}

type More = Pick<Endpoint, 'fixed' | 'unsigned' | 'patience'>
type Route = `${Method} ${string}`

/** Keys that never stand in an address, where logs and histories would keep them: an operation that takes one is posted. */
type Secret =
  | 'password'
  | 'passwordConfirm'
  | 'pass'
  | 'rePass'
  | 'verifyCode'
  | 'code'
  | 'openid'
  | 'qqOpenId'
  | 'accessToken'
  | 'identityToken'
  | 'realName'
  | 'idCard'
  | 'receipt'
type Keys<In> = In extends unknown ? keyof In : never
type RouteFor<In> = [Extract<Keys<In>, Secret>] extends [never] ? Route : `POST ${string}`
/** Nothing to send beyond what every call carries. */
export type None = Record<never, never>

function declare<In, Out, H extends Host>(host: H, route: Route, more?: More): Endpoint<In, Out, H> {
  const [method, path] = route.split(' ') as [Method, string]
  return { host, method, path, ...more }
}

/** An operation of the main host. `Out` is what stands beside `error` in its reply. */
/* @__NO_SIDE_EFFECTS__ */
export const main = <In = None, Out = None>(route: RouteFor<In>, more?: More) => declare<In, Out, 'main'>('main', route, more)

/** An operation of the IM host. `Out` is the `data` of its reply. */
/* @__NO_SIDE_EFFECTS__ */
export const im = <In = None, Out = None>(route: RouteFor<In>, more?: More) => declare<In, Out, 'im'>('im', route, more)
