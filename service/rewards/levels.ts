import type { LevelUpNotice } from '../../protocol/records'
import { type Account, onAccountChange } from '../accounts/account'
import { ladders, levelAt } from '../accounts/levels'
import { keepNotice } from './keeping'
import { asEntry } from './names'
import { listed } from './rewards'

/** Whoever reaches a level is congratulated, and gets something for every level on the way. */

type Bonus = Readonly<Record<string, number>>

interface Ladder {
  /** As notices number them. */
  type: LevelUpNotice['type']
  bonus(level: number): Bonus
  /** Goods that come on top at certain levels. */
  equipment: Record<number, Bonus>
}

const climbs: Record<keyof typeof ladders, Ladder> = {
  experience: {
    type: 2,
    bonus: (level) => ({ coins: 20 * level, flower: level }),
    equipment: { 2: { 'frame-moon': 7 }, 4: { 'frame-sun': 0 }, 8: { 'frame-blaze': 0 }, 12: { 'frame-wings': 0 } },
  },
  charm: {
    type: 1,
    bonus: (level) => ({ coins: 10 * level, kiss: level }),
    equipment: { 4: { 'frame-blossom': 30 }, 8: { 'frame-bow': 0 } },
  },
  wealth: {
    type: 3,
    bonus: (level) => ({ coins: 50 * level, tea: level }),
    equipment: { 3: { 'frame-crown': 30 }, 6: { 'entrance-royal': 0 } },
  },
}

function sum(parts: Bonus[]): Bonus {
  const all: Record<string, number> = {}
  for (const part of parts) for (const [what, count] of Object.entries(part)) all[what] = (all[what] ?? 0) + count
  return all
}

function climb(account: Account, name: keyof typeof ladders, points: number) {
  const reached = levelAt(ladders[name], account[name])
  const { level: left } = levelAt(ladders[name], points)
  if (reached.level <= left) return
  const { type, bonus, equipment } = climbs[name]
  const steps = Array.from({ length: reached.level - left }, (_, at) => left + 1 + at)
  const rewards = sum(steps.map(bonus))
  const config = { title: reached.title, laset_end_exp: reached.from, add_exp: account[name] - points, bonus: listed(rewards).map(asEntry) }
  keepNotice(account, 'levelUpgradeNotice', { type, config }, { ...rewards, ...sum(steps.map((level) => equipment[level] ?? {})) })
}

onAccountChange((account, before) => {
  if (account.robot) return
  for (const name of Object.keys(climbs) as (keyof typeof ladders)[]) {
    const points = before[name]
    if (points !== undefined) climb(account, name, points)
  }
})
