import { type Line, mayRead } from '../games/record'
import { remembered } from '../remembered'
import { type Entry, entryText } from './entries'
import type { Round } from './room'
import { type Seen, TABLE, type Texts } from './view'

/** A room as JSON: the whole status for a phone that asks, and only what is different for one that has been following. */

const lineText = remembered(({ since: _since, to: _to, ...told }: Line) => JSON.stringify(told))

/** Newest first. */
function linesText(lines: Line[], seat: number) {
  const told = lines
    .filter((line) => mayRead(seat, line))
    .map(lineText)
    .toReversed()
  return `{"msgNum":${told.length},"msg":[${told}]}`
}

/** A phone that was up to date a moment ago needs only the newest lines. */
const RECENT = 10
const isRecent = ({ record }: Round, known: number) => known >= (record.at(-1 - RECENT)?.since ?? 0)

const pairs = (texts: Texts) => Object.entries(texts).map(([key, text]) => `"${key}":${text}`)

/** The whole status, from within its `game` on. `version` is what the viewer knows it by, `known` that of the room when they last saw it. */
export function statusText({ round, seat, parts, game, sitting, entries }: Seen, version = 0, known = 0) {
  const [user, leader, ...table] = entries
  const told = [
    `${pairs(game)}},"version":${version},"user":${entryText(user!)}`,
    `"userList":{"userNum":${sitting},"user":[${table.map((entry) => entryText(entry!))}]}`,
    ...(leader ? [`"storyPlayer":${entryText(leader)}`] : []),
    `"msgList":${linesText(round.record.slice(isRecent(round, known) ? -RECENT : 0), seat)}`,
    ...parts.flatMap(pairs),
  ]
  return `${told}}`
}

function compareTexts(was: Texts, is: Texts, path: string, changes: string[]) {
  if (was === is) return
  for (const key in is) if (is[key] !== was[key]) changes.push(`["${path}${key}",${is[key]}]`)
  for (const key in was) if (!(key in is)) changes.push(`["${path}${key}"]`)
}

/** Where an entry stands in the status. */
const pathAt = (at: number) => ['user', 'storyPlayer'][at] ?? `userList.user.${at - TABLE}`

function compareEntries(was: Entry | undefined, is: Entry | undefined, at: number, changes: string[]) {
  if (was === is) return
  if (!is) changes.push(`["${pathAt(at)}"]`)
  else if (was?.who !== is.who || was.record !== is.record) changes.push(`["${pathAt(at)}",${entryText(is)}]`)
  else if (was.marks !== is.marks) changes.push(`["${pathAt(at)}.userGame",${is.marks}]`)
}

/** What is different now, as `[path, value]`; what is gone has no value. Of the record only the new lines. */
export function changesText(before: Seen, now: Seen): string[] {
  const changes: string[] = []
  now.parts.forEach((part, at) => compareTexts(before.parts[at]!, part, '', changes))
  compareTexts(before.game, now.game, 'game.', changes)
  if (before.sitting !== now.sitting) changes.push(`["userList.userNum",${now.sitting}]`)
  if (before.entries !== now.entries)
    for (let at = 0; at < Math.max(before.entries.length, now.entries.length); at++)
      compareEntries(before.entries[at], now.entries[at], at, changes)
  const { record } = now.round
  const lines = record.slice(record.findLastIndex(({ since }) => since <= before.version) + 1)
  if (lines.some((line) => mayRead(now.seat, line))) changes.push(`["msgList",${linesText(lines, now.seat)}]`)
  return changes
}
