/*
 * Turns growth of an account's experience, charm and wealth into level-up notices, and answers
 * what each level is worth. A change of the account leads to climb, which keeps one notice with
 * the summed rewards and raises a dot that carries its id. Nothing is paid at that moment:
 * takeNotice pays when the player opens the dot or clears the popup, and marks the notice as seen,
 * so the second way brings nothing more.
 */
import { dots, type DotType } from '../../protocol/dots'
import { activity } from '../../protocol/endpoints/activity'
import type { LevelUpNotice } from '../../protocol/records'
import { type Account, onAccountChange } from '../accounts/account'
import { ladders, lastOf, levelAt } from '../accounts/levels'
import { userRecord } from '../accounts/profile'
import { serve } from '../api'
import { bringWith, endDot, raiseDot } from '../home/dots'
import { oneOf } from '../shapes'
import { keepNotice, takeNotice } from './keeping'
import { asEntry, asPart } from './names'
import { listed } from './rewards'

/** Whoever reaches a level is congratulated, and gets something for every level on the way. */

type Bonus = Readonly<Record<string, number>>

interface Ladder {
  /** As notices number them. */
  type: LevelUpNotice['type']
  /** The feature whose dot tells of it. */
  dot: DotType
  picture: string
  bonus(level: number): Bonus
  /** Goods that come on top at certain levels. */
  equipment: Record<number, Bonus>
}

/**
 * The keys serve both as names of ladders and as fields of the account, and each type has to
 * differ, because getLevel finds its ladder by it.
 */
const climbs: Record<keyof typeof ladders, Ladder> = {
  experience: {
    type: 2,
    dot: dots.combat,
    picture: 'exp',
    bonus: (level) => ({ coins: 20 * level, flower: level }),
    equipment: { 2: { 'frame-moon': 7 }, 4: { 'frame-sun': 0 }, 8: { 'frame-blaze': 0 }, 12: { 'frame-wings': 0 } },
  },
  charm: {
    type: 1,
    dot: dots.charm,
    picture: 'charm',
    bonus: (level) => ({ coins: 10 * level, kiss: level }),
    equipment: { 4: { 'frame-blossom': 30 }, 8: { 'frame-bow': 0 } },
  },
  wealth: {
    type: 3,
    dot: dots.wealth,
    picture: 'noble',
    bonus: (level) => ({ coins: 50 * level, tea: level }),
    equipment: { 3: { 'frame-crown': 30 }, 6: { 'entrance-royal': 0 } },
  },
}

/**
 * Adds up counts by name. A count of 0 still leaves its name in the result, so goods listed with 0
 * are not lost.
 */
function sum(parts: Bonus[]): Bonus {
  const all: Record<string, number> = {}
  for (const part of parts) for (const [what, count] of Object.entries(part)) all[what] = (all[what] ?? 0) + count
  return all
}

/**
 * Here points is the value before the change, while the account already holds the new one. Falling
 * or staying on a level ends it early.
 */
function climb(account: Account, name: keyof typeof ladders, points: number) {
  const reached = levelAt(ladders[name], account[name])
  const { level: left } = levelAt(ladders[name], points)
  if (reached.level <= left) return
  const { type, dot, bonus, equipment } = climbs[name]
  // Every level passed, without the one left: from 1 to 3 gives 2 and 3, which for experience
  // makes 100 coins and 5 flowers, and frame-moon from level 2.
  const steps = Array.from({ length: reached.level - left }, (_, at) => left + 1 + at)
  const rewards = sum(steps.map(bonus))
  // The popup lists the plain bonus only; equipment is added just to the rewards kept with the
  // notice.
  const config = { title: reached.title, laset_end_exp: reached.from, add_exp: account[name] - points, bonus: listed(rewards).map(asEntry) }
  const { id } = keepNotice(
    account,
    'levelUpgradeNotice',
    { type, config },
    sum(steps.flatMap((level) => [bonus(level), equipment[level] ?? {}])),
  )
  raiseDot(account, dot, id)
}

// Both the popup and the dot bring what a level is worth: whichever comes first pays, and takes the other along.
for (const { dot } of Object.values(climbs)) bringWith(dot, (account, about) => listed(takeNotice(account, 'levelUpgradeNotice', about)))

serve(activity.Clearlevelupnotice, ({ id }, { account }) => {
  // This comes first because it throws for an unknown notice, and then no dot is ended.
  const rewards = takeNotice(account, 'levelUpgradeNotice', id)
  // The request doesn't say which ladder the notice belongs to, so its id is tried on all three
  // dots.
  for (const { dot } of Object.values(climbs)) endDot(account, dot, Number(id))
  // What one can wear gets a card of its own.
  return {
    equipList: listed(rewards)
      .filter(({ kind }) => kind === 'goods')
      .map(asEntry),
  }
})

serve(activity.getLevel, { type: oneOf(1, 2, 3) }, ({ type: asked }) => {
  const [name, { bonus, equipment, picture }] = (Object.entries(climbs) as [keyof typeof ladders, Ladder][]).find(
    ([, { type }]) => type === asked,
  )!
  return {
    data: ladders[name].map(({ title, from }, at) => {
      // Bonus and equipment share no names, so spreading them loses nothing: level 4 of experience
      // lists 80 coins, 4 flowers and frame-sun.
      const level = at + 1
      // Everybody begins on the first.
      const rewards = at ? listed({ ...bonus(level), ...equipment[level] }) : []
      return {
        level_id: level,
        title,
        exp_level_logo: `/level/${picture}-${level}.svg`,
        exp: from,
        bonus_list: rewards.map(asPart),
      }
    }),
  }
})

serve(activity.getGradelist, (_given, { account }) => ({
  gradeList: ladders.experience.map(({ from }, at, levels) => ({
    level: at + 1,
    exp_min: from,
    exp_max: levels[at + 1] ? lastOf(levels, at + 1) : 0,
  })),
  user: userRecord(account, account),
}))

onAccountChange((account, before) => {
  if (account.robot) return
  for (const name of Object.keys(climbs) as (keyof typeof ladders)[]) {
    const points = before[name]
    // A value missing from before is skipped; when several are there, each can bring a notice of
    // its own.
    if (points !== undefined) climb(account, name, points)
  }
})
