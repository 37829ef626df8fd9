import { config } from '@/config'
import { heard, missed } from '@/connection'
import { heardTime } from '@/utils/clock'
import type { Params } from '../../protocol/endpoint'
import { read } from './read'

/** No usable reply came: no network, too late, or a server that broke. */
export class RequestFailed extends Error {
  constructor(
    readonly path: string,
    /** The HTTP status, or 0 when nothing answered. */
    readonly status: number,
  ) {
    super(status ? `${path} answered ${status}` : `${path} did not answer`)
  }
}

const PATIENCE = 100_000

type Timing = (call: { time: number; url: string }) => void
let onTimed: Timing = () => {}
/** Hands over how long each call took, and to which path. */
export const watchTimings = (watcher: Timing) => (onTimed = watcher)

const address = (base: string, path: string) => `${base}/${path.replace(/^\//, '')}`

function form(params: Params) {
  const body = new URLSearchParams()
  for (const [key, value] of Object.entries(params)) if (value !== undefined) body.set(key, String(value))
  return body
}

async function send<Reply>(base: string, path: string, params: Params, method: 'GET' | 'POST', patience = PATIENCE): Promise<Reply> {
  const body = form({ ...params, appSource: config.appSource })
  const start = performance.now()
  const response = await fetch(method === 'GET' ? `${address(base, path)}?${body}` : address(base, path), {
    method,
    // The session is a cookie that no script can read.
    credentials: 'include',
    signal: AbortSignal.timeout(patience),
    ...(method === 'POST' && { body }),
  }).catch(() => {
    missed()
    throw new RequestFailed(path, 0)
  })
  if (response.status < 500) heard()
  else missed()
  onTimed({ time: performance.now() - start, url: path })
  heardTime(Number(response.headers.get('x-now') ?? NaN))
  if (response.status !== 200) throw new RequestFailed(path, response.status)
  return response
    .text()
    .then(read<Reply>)
    .catch(() => {
      throw new RequestFailed(path, response.status)
    })
}

/** One call to the main host. */
export const request = <Reply>(path: string, params: Params = {}, method: 'GET' | 'POST' = 'GET', patience?: number) =>
  send<Reply>(config.host, path, params, method, patience)

/** One call to the IM host. */
export const requestIM = <Reply>(path: string, params: Params = {}, method: 'GET' | 'POST' = 'GET', patience?: number) =>
  send<Reply>(config.imHost, path, params, method, patience)
