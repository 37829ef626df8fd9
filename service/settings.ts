import { randomBytes } from 'node:crypto'
import { isIP } from 'node:net'
import { resolve } from 'node:path'
import { giveUp } from './trouble'

const env = process.env
const data = env.DATA || '.data'

/** Whatever is left empty is as if it were not set. */
function number(name: string, unless: number) {
  const value = Number(env[name] || unless)
  return value >= 0 ? value : giveUp(`${name} has to be a number, but it is "${env[name]}".`)
}

/** What a setting lists, with commas between. */
const list = (name: string) => (env[name] ?? '').split(',').flatMap((entry) => entry.trim() || [])

function addresses(name: string) {
  const all = list(name)
  const wrong = all.find((entry) => !isIP(entry.replace(/\/\d{1,3}$/, '')))
  return wrong ? giveUp(`${name} has to list addresses such as 127.0.0.1 or 10.0.0.0/8, but "${wrong}" is none.`) : all
}

/** It may hold a password, so it is never shown. */
function webAddress(name: string) {
  const value = env[name]
  return !value || URL.canParse(value) ? value : giveUp(`${name} has to be an address such as http://127.0.0.1:8000/send.`)
}

/** Settings of the service, from its surroundings. */
export const settings = {
  port: number('PORT', 5280),
  host: env.HOST || '0.0.0.0',
  /** Proxies in front of the service: what they tell of a visitor's address is believed, and nobody else's word. */
  proxies: addresses('PROXY'),
  /** Addresses of pages that may call the service beside its own, such as https://app.example.org. */
  origins: list('ORIGINS'),
  /** How many calls one player may make in ten seconds, and what follows from it for an address; 0 sets no limit. */
  calls: number('CALLS', 300),
  /** Where text messages and mails are posted as JSON, `to` and `text`. Without it they lie in the outbox. */
  sender: webAddress('SENDER'),
  /** Opens the outbox. */
  outboxKey: env.OUTBOX_KEY || randomBytes(12).toString('base64url'),
  /** Lets a monitor read the figures of the service. Without it nobody does. */
  monitorKey: env.MONITOR_KEY,
  /** Folder of the database and of uploaded pictures; ":memory:" keeps nothing. */
  data: data === ':memory:' ? data : resolve(data),
  /** Folder of the built app. */
  app: resolve(env.APP ?? 'dist'),
  /** How many times faster the phases of a game run. */
  pace: number('PACE', 1) || 1,
  /** Players verify their real name before their first room. */
  realName: env.REAL_NAME === '1',
  /** Seconds until the first robot joins a room that waits for players; 0 keeps them away. */
  robots: number('ROBOTS', 6),
  /** Where no payment service is connected, players pay at a trial cashier, which takes no money and hands out gold diamonds. */
  cashier: env.CASHIER !== '0',
  /** The link of a group chat of players, which newcomers are invited to. Without one there is no such group. */
  community: env.COMMUNITY,
  /** What players make for the workshop is shown to others once somebody has accepted it, on a page that this key opens. Without it, at once. */
  reviewKey: env.REVIEW_KEY,
  /** Answers the developer menu of the rooms, which can end a phase or a game. `npm run dev` always does. */
  developer: env.DEVELOPER === '1' || process.argv.includes('--live'),
  /** STUN and TURN servers for voices across networks, such as `stun:stun.example.org,turn:turn.example.org`. */
  iceServers: list('ICE_SERVERS'),
  /** The secret that a TURN server shares with this service to let players in. */
  iceSecret: env.ICE_SECRET,
  /** The newest app, where it is another than the one that stands here: its version, and where phones get it. */
  release: { version: env.APP_VERSION, android: env.ANDROID_LINK, ios: env.IOS_LINK, package: env.PACKAGE_LINK },
}
