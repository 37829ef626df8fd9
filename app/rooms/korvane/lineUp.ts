import { ASSASSIN, ENCHANTRESS, evilPlayers, extraEvil, GOOD_LANCELOT, KNIGHT, lancelotEvil, roles, SEER, SERVANT } from '../../../protocol/games/korvane'

/** Who plays at a table of this size, by the host's choice of evil roles; where two may change sides, there is none. */
export function lineUp(players: number, roleData: Readonly<Record<string, string>> = extraEvil, lancelots = false) {
  const chosen = (roleData[players] ?? '').split(',').filter(Boolean).map(Number).filter((id) => roles[id])
  const evil = lancelots ? (lancelotEvil[players] ?? []) : [ASSASSIN, ENCHANTRESS, ...chosen]
  const named = lancelots ? [GOOD_LANCELOT, SEER, KNIGHT] : [SEER, KNIGHT]
  const good = players - (evilPlayers[players] ?? evil.length)
  return { evil, good: [...named, SERVANT], servants: good - named.length, sides: `好人*${good}，坏人*${players - good}` }
}

const names = (ids: readonly number[]) => ids.map((id) => roles[id]!.name).join('，')

/** The same as two lines to read. */
export function lineUpText(players: number, roleData?: Readonly<Record<string, string>>, lancelots = false) {
  const { evil, good, servants } = lineUp(players, roleData, lancelots)
  return { good: `${names(good.slice(0, -1))}，${servants}${lancelots ? '*' : ''}${names(good.slice(-1))}`, evil: names(evil) }
}
