import { createHash } from 'node:crypto'
import { Refusal } from '../api'
import { db, forget, row, run } from '../database'
import { DAY, HOUR } from '../time'
import { Limit } from './limits'

/**
 * How often codes can be guessed at. Limits go by who guesses, never by the number alone: else anybody could lock its owner out.
 * A number may also be a mail address.
 */

/** An address and a number, as limits count them together. */
export const pairOf = (ip: string, to: string) => `${ip} ${to}`
/** A single line to the internet can bring thousands of the longer addresses, all from one range. A short address is its own range. */
const rangeOf = (ip: string) => ip.split(':', 3).join(':')

// Where owners are at home

db.exec('create table if not exists codePlaces (place text primary key, at integer not null)')
forget('delete from codePlaces where at < ?', 365)
const placeOf = (ip: string, to: string) => createHash('sha256').update(pairOf(ip, to)).digest('base64url')
/** Whether the owner of a number has signed in from an address before. */
const isKnown = (ip: string, to: string) => Boolean(row('select 1 from codePlaces where place = ?', placeOf(ip, to)))
export const settleIn = (ip: string, to: string) => void run('insert or replace into codePlaces values (?, ?)', placeOf(ip, to), Date.now())
/** What an address, or its range, is counted by when somebody there tries to get in: apart from strangers where the owner is at home. */
export const countedAs = (ip: string, to: string, from = ip) => (isKnown(ip, to) ? pairOf(from, 'home') : from)

// One address

/** Guesses from one address at one number. Five tries for each code are not enough, for whoever asks for new codes all day would guess one in the end. */
const atOne = new Limit(20, DAY, '错误次数过多，请明天再试')

/**
 * Guesses from one address at all numbers. One guess at each of many opens one of them as surely as many guesses at one: a hundred
 * a day open one in a hundred days. Wrong ones count only where the right code never followed, and a whole school leaves few of these.
 * Numbers that were opened from an address before are counted apart: somebody who guesses at strangers' numbers shuts out nobody who
 * is at home there.
 */
const atAll = new Limit(100, DAY)
/** Beyond that, two an hour. A right code leaves its place to the next newcomer, so a school that somebody has shut gets in again, one by one. */
const beyond = new Limit(2, HOUR)
/** Guesses from a range of addresses at all numbers: a line that brings thousands of addresses gains no more than a few. */
const fromRange = new Limit(400, DAY, '错误次数过多，请稍后再试')

// Many addresses

/**
 * Wrong guesses at one number, whoever makes them: many addresses together would still guess one of ten thousand codes.
 * When they have tried so often, a number opens only where its owner has typed a right code before.
 */
const byAll = new Limit(100, DAY)
/** Those of one range. Whoever has one shuts that range out, and not the owner. */
const byRange = new Limit(40, DAY)
const isBesieged = (ip: string, to: string) => byAll.isSpent(to) || byRange.isSpent(pairOf(rangeOf(ip), to))

/** Counts a guess before its outcome is known, or refuses one too many. */
export function beginGuess(ip: string, to: string) {
  if (isBesieged(ip, to) && !isKnown(ip, to)) throw new Refusal('错误次数过多，请明天再试')
  const pair = pairOf(ip, to)
  const address = countedAs(ip, to)
  atOne.spend(pair)
  if (!atAll.take(address) && !beyond.take(address)) {
    // Nothing was tried.
    atOne.giveBack(pair)
    throw new Refusal('错误次数过多，请稍后再试')
  }
  fromRange.spend(countedAs(ip, to, rangeOf(ip)))
}

export function guessedWrong(ip: string, to: string) {
  byAll.take(to)
  byRange.take(pairOf(rangeOf(ip), to))
}

/** Who mistyped and then got there was no guesser, and leaves nothing behind for others at the same address. */
export function guessedRight(ip: string, to: string) {
  const tries = atOne.forget(pairOf(ip, to))
  atAll.giveBack(countedAs(ip, to), tries)
  fromRange.giveBack(countedAs(ip, to, rangeOf(ip)), tries)
}
