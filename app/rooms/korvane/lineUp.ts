import { ASSASSIN, ENCHANTRESS, evilPlayers, extraEvil, KNIGHT, roles, SEER, SERVANT } from '../../../protocol/games/korvane'

/** Who plays at a table of this size, by the host's choice of evil roles. */
export function lineUp(players: number, roleData: Readonly<Record<string, string>> = extraEvil) {
  const chosen = (roleData[players] ?? '').split(',').filter(Boolean).map(Number).filter((id) => roles[id])
  const evil = [ASSASSIN, ENCHANTRESS, ...chosen]
  const good = players - (evilPlayers[players] ?? evil.length)
  return { evil, good: [SEER, KNIGHT, SERVANT], servants: good - 2, sides: `好人*${good}，坏人*${players - good}` }
}

const named = (ids: readonly number[]) => ids.map((id) => roles[id]!.name).join('，')

/** The same as two lines to read. */
export function lineUpText(players: number, roleData?: Readonly<Record<string, string>>) {
  const { evil, good, servants } = lineUp(players, roleData)
  return { good: `${named(good.slice(0, -1))}，${servants}${named(good.slice(-1))}`, evil: named(evil) }
}
