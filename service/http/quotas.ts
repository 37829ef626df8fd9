import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { AccountId } from '../../protocol/records'
import { Limit } from '../accounts/limits'
import { askerOf, tokenOf } from '../accounts/sessions'
import { settings } from '../settings'
import { householdOf } from './address'

/** A phone in a room asks about once a second, and twenty times at once when the app starts. */
const TIME = 10_000
const byPlayer = new Limit(settings.calls, TIME)
/** Whole schools play from one address, and sign in at the same hour. */
const byStrangers = new Limit(10 * settings.calls, TIME)
const fromHousehold = new Limit(60 * settings.calls, TIME)
/** Calls, files, and what is long. */
const forPlayer = new Limit(10 * settings.calls, TIME)

/** Whoever has a session pays for themselves: one player shuts out no school and no mobile network. */
function pay({ ip, headers }: FastifyRequest, amount = 1): boolean {
  const asker = askerOf(tokenOf(headers.cookie))
  return asker ? forPlayer.take(asker.account.uId, amount) : fromHousehold.take(householdOf(ip), amount)
}

/** Counts a call for the player who makes it; a stranger is known by nothing but the address. */
export function countCall(ip: string, uId: AccountId | undefined) {
  if (!settings.calls) return
  if (uId) byPlayer.spend(uId)
  else byStrangers.spend(ip)
}

class TooMuch extends Error {
  readonly statusCode = 429
}

/** A call's body, once it was counted: what is long takes longer to read, and counts for as much more. */
export function weighed(request: FastifyRequest, body: string): string {
  if (settings.calls && !pay(request, Math.floor(body.length / 1000))) throw new TooMuch()
  return body
}

/** Limits how much a player or an address gets at a time, whatever is asked for: nobody keeps everybody else waiting. */
export function mountQuotas(server: FastifyInstance) {
  if (!settings.calls) return
  server.addHook('onRequest', (request, reply, next) => {
    if (pay(request)) next()
    else
      reply
        .code(429)
        .header('retry-after', TIME / 1000)
        .send()
  })
}
