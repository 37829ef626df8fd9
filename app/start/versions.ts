const numbers = (version: string) => version.split('.').map(Number)

/**
 * What the newest version means for the installed one: `major` is a new app, `minor` new pages for the same one.
 * Only the first and the last number count.
 */
export function compareVersion(installed: string, newest: string): 'major' | 'minor' | undefined {
  const [from, to] = [numbers(installed), numbers(newest)]
  if (to[0]! > from[0]!) return 'major'
  if (to[0] === from[0] && to.at(-1)! > from.at(-1)!) return 'minor'
  return undefined
}
