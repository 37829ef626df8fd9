import { start } from './child'

/** How often something was so, or what it added up to, and of how many: by game, what, and whom it is about. */
export type Counts = Record<string, [yes: number, all: number]>

const PROCESSES = 4

const titles: Record<string, string> = {
  'good wins': 'good wins, by players    to reach: 40 to 60',
  insider: 'good wins when somebody good knows who is evil, and says    to reach: more than in silence, however they put it',
  struck: 'the knife finds somebody who says    to reach: more than in silence',
  teams: 'teams proposed for the first mission    to reach: 1 to 2',
  minutes: 'minutes of a whole game   to reach: 10 to 15',
  lies: 'who claims a role, lies  to reach: all alike',
  good: 'good robots win          to reach: more by thinking than by feeling',
  evil: 'evil robots win',
  contradicts: 'news against the cards   to reach: 0',
  doubted: 'plays that are doubted   to reach: none is safe',
  recipes: 'wins without thinking    to reach: hardly more than 25',
  wins: 'wins, by seat            to reach: all alike',
}

/** These are no shares. */
const averages = ['teams', 'minutes']

/** How fair robots play among themselves, in % with the standard error. A game that never ends stops the bench. */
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
  const rows = new Map<string, string[]>()
  for (const [what, [yes, all]] of Object.entries(counts)) {
    const [game, title, about = ''] = what.split('|')
    const share = yes / all
    const error = Math.sqrt((share * (1 - share)) / all)
    const row = `${game}: ${titles[title!]}`
    rows.set(row, [
      ...(rows.get(row) ?? []),
      averages.includes(title!)
        ? `${about} ${share.toFixed(1)}`
        : about
          ? `${about} ${(100 * share).toFixed(1)}±${(100 * error).toFixed(1)}`
          : `${yes} of ${all}`,
    ])
  }
  console.log(`${games} games of each size`)
  for (const [row, cells] of [...rows].sort())
    console.log(`${row}\n    ${cells.sort((one, other) => one.localeCompare(other, 'zh', { numeric: true })).join('   ')}`)
}
