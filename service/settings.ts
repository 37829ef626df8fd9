import { resolve } from 'node:path'
import { giveUp } from './trouble'

const env = process.env
const data = env.DATA || '.data'

/** Whatever is left empty is as if it were not set. */
function number(name: string, unless: number) {
  const value = Number(env[name] || unless)
  return value >= 0 ? value : giveUp(`${name} has to be a number, but it is "${env[name]}".`)
}

/** Settings of the service, from its surroundings. */
export const settings = {
  port: number('PORT', 5280),
  host: env.HOST || '0.0.0.0',
  /** Folder of the database and of uploaded pictures; ":memory:" keeps nothing. */
  data: data === ':memory:' ? data : resolve(data),
  /** How many times faster the phases of a game run. */
  pace: number('PACE', 1) || 1,
  /** Players verify their real name before their first room. */
  realName: env.REAL_NAME === '1',
  /** Seconds until the first robot joins a room that waits for players; 0 keeps them away. */
  robots: number('ROBOTS', 6),
  /** Where no payment service is connected, players pay at a trial cashier, which takes no money and hands out gold diamonds. */
  cashier: env.CASHIER !== '0',
  /** There is a group chat of players in WeChat, which newcomers are invited to. */
  community: env.COMMUNITY === '1',
  /** Answers the developer menu of the rooms, which can end a phase or a game. `npm run dev` always does. */
  developer: env.DEVELOPER === '1' || process.argv.includes('--live'),
  /** STUN and TURN servers for voices across networks, such as `stun:stun.example.org,turn:turn.example.org`. */
  iceServers: env.ICE_SERVERS?.split(',') ?? [],
  /** The secret that a TURN server shares with this service to let players in. */
  iceSecret: env.ICE_SECRET,
}
