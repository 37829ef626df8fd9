import {
  ASSASSIN,
  BOSS,
  ENCHANTRESS,
  evilPlayers,
  extraEvil,
  GOOD_LANCELOT,
  KNIGHT,
  lancelotEvil,
  LONER,
  MINION,
  roles,
  SEER,
  SERVANT,
} from '../../../protocol/games/korvane'

const idsIn = (text = '') => text.split(',').filter(Boolean).map(Number)

/** Who plays at a table of this size, by the host's choice of evil roles. With Lancelots there is no choice. */
export function lineUp(players: number, roleData: Readonly<Record<string, string>> = extraEvil, lancelots = false) {
  const chosen = idsIn(roleData[players]).filter((id) => roles[id])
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

/** Who can join the two evil roles that always play. */
export const joiners = [BOSS, LONER, MINION]

/** What the host can change about the evil side, and who joins it otherwise. */
export function choiceText(players: number): string {
  const usual = idsIn(extraEvil[players])
  const others = joiners.filter((role) => !usual.includes(role)).map((role) => roles[role]!.name)
  const change =
    usual.length > 1
      ? `第3，4人默认配置为：${names(usual.toReversed())}。可更换${others[0]}`
      : `第3人默认配置为：${names(usual)}。可将他更换成${others.join('或')}`
  return `坏人方${evilPlayers[players]}人中固定两名角色为：${names([ASSASSIN, ENCHANTRESS])}。${change}，更换后好坏方策略会略有不同，趣味更多`
}
