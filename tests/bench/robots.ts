import { start } from './child'
import { about, miss } from './figures'

/** How often something was so, or what it added up to, and of how many: by game, what, and whom it is about. */
export type Counts = Record<string, [yes: number, all: number]>

const PROCESSES = 4

/** What is counted, and what is to be reached: in %, or as a number with so many `digits`. */
interface Aim {
  title: string
  from?: number
  to?: number
  /** All others are to reach more than this one. */
  above?: string
  digits?: number
}

const aims: Record<string, Aim> = {
  'good wins': { title: 'good wins, by players', from: 40, to: 60 },
  'good side': { title: 'good wins, by players', from: 40, to: 53 },
  insider: { title: 'good wins when somebody good knows who is evil, and says', above: 'silent' },
  struck: { title: 'the knife finds somebody who says', above: 'silent' },
  teams: { title: 'teams proposed for the first mission', from: 1, to: 2, digits: 1 },
  minutes: { title: 'minutes of a whole game', from: 10, to: 15, digits: 0 },
  lies: { title: 'who claims a role, lies', from: 15, to: 45 },
  good: { title: 'good robots win', above: 'feels' },
  evil: { title: 'evil robots win' },
  contradicts: { title: 'news against the cards', to: 0 },
  doubted: { title: 'plays that are doubted', from: 5 },
  recipes: { title: 'wins without thinking', to: 30 },
  wins: { title: 'wins, by seat', from: 20, to: 30 },
}

const wanted = ({ from, to, above }: Aim) => {
  if (above) return `more than ${above}`
  if (from === undefined) return to === undefined ? '' : `at most ${to}`
  return to === undefined ? `at least ${from}` : `${from} to ${to}`
}

interface Cell {
  about: string
  value: number
  /** Two standard errors: within them it may be chance. */
  slack: number
}

function cellOf(about: string, [yes, all]: [number, number], { digits, to }: Aim): Cell {
  const share = yes / all
  if (digits !== undefined) return { about, value: Number(share.toFixed(digits)), slack: 0 }
  return { about, value: 100 * share, slack: to === 0 ? 0 : 200 * Math.sqrt((share * (1 - share)) / all) }
}

function isMissed({ about, value, slack }: Cell, { from = -Infinity, to = Infinity, above }: Aim, cells: Cell[]) {
  if (above && about !== above && value <= cells.find((cell) => cell.about === above)!.value) return true
  return value + slack < from || value - slack > to
}

/** How fair robots play among themselves. A game that never ends stops the bench. */
export async function benchRobots(games: number) {
  const parts = await Promise.all(
    Array.from({ length: PROCESSES }, (_, at) =>
      start<Counts>('robotGames.ts', { DATA: ':memory:', GAMES: String(games), PART: String(at), PARTS: String(PROCESSES) }),
    ),
  )
  const counts: Counts = {}
  for (const { told, end } of parts) {
    for (const [what, [yes, all]] of Object.entries(told)) counts[what] = [(counts[what]?.[0] ?? 0) + yes, (counts[what]?.[1] ?? 0) + all]
    end()
  }
  const rows = new Map<string, { aim: Aim; cells: Cell[] }>()
  for (const [what, count] of Object.entries(counts)) {
    const [game, key, whom = ''] = what.split('|')
    const aim = aims[key!]!
    const name = `${game}: ${aim.title}`
    const cells = rows.get(name)?.cells ?? []
    rows.set(name, { aim, cells: [...cells, cellOf(whom, count, aim)] })
  }
  about(`Robots, ${games} games of each size, in % with two standard errors`)
  for (const [name, { aim, cells }] of [...rows].sort(([one], [other]) => one.localeCompare(other))) {
    const aimed = wanted(aim)
    console.log(`${name}${aimed && `    to reach: ${aimed}`}`)
    const told = cells
      .sort((one, other) => one.about.localeCompare(other.about, 'zh', { numeric: true }))
      .map((cell) => {
        const text = `${cell.about} ${cell.value.toFixed(aim.digits ?? 1)}${cell.slack ? `±${cell.slack.toFixed(1)}` : ''}`.trim()
        if (!isMissed(cell, aim, cells)) return text
        miss(`${name}: ${text}, to reach: ${aimed}`)
        return `${text} MISSED`
      })
    console.log(`    ${told.join('   ')}`)
  }
}
