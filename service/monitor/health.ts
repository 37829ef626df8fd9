import type { FastifyInstance } from 'fastify'
import { db, run } from '../database'
import { attempt } from '../trouble'

db.exec('create table if not exists pulse (id integer primary key, at integer not null)')

const state = { asked: 0, isWell: false }

/** A service is well while it can save what players do. However often somebody asks, it tries once a second. */
function isWell() {
  const now = Date.now()
  if (Math.abs(now - state.asked) < 1000) return state.isWell
  Object.assign(state, { asked: now, isWell: false })
  attempt('The state of health', () => {
    run('insert or replace into pulse values (1, ?)', now)
    state.isWell = true
  })
  return state.isWell
}

/** Tells anybody whether the service works, for whatever restarts or replaces it when it doesn't. */
export function mountHealth(server: FastifyInstance) {
  server.get('/health', (_request, reply) => {
    const well = isWell()
    return reply
      .code(well ? 200 : 503)
      .header('cache-control', 'no-store')
      .send({ well })
  })
}
