/** Prints what was measured, and remembers which limits were missed. */
const missed: string[] = []

export const about = (what: string) => console.log(`\n${what}`)

/** Most limits are to stay below; `least` ones are to be reached. */
export function figure(name: string, value: number, unit: string, limit?: number, least = false) {
  const digits = Math.max(0, Math.min(2, 1 - Math.floor(Math.log10(limit ?? value))))
  const isMissed = limit !== undefined && !(least ? value >= limit : Number(value.toFixed(digits)) <= limit)
  const told = `${value.toFixed(digits)} ${unit}`
  const aim = limit === undefined ? '' : `to reach: ${limit}${least ? ' or more' : ''}`
  console.log(`  ${name.padEnd(40)}${told.padEnd(14)}${aim}${isMissed ? '   MISSED' : ''}`)
  if (isMissed) missed.push(`${name}: ${told}, to reach: ${limit}`)
}

/** For what is printed in a form of its own. */
export const miss = (what: string) => missed.push(what)

export function conclude() {
  console.log(missed.length ? `\nMissed:\n  ${missed.join('\n  ')}` : '\nEverything was reached.')
}
