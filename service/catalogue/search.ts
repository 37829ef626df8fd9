import type { Edition } from '../../protocol/endpoints/myCommon'
import { rolesOf } from './official'
import { groupNames, type RolePage } from './roles'

/** Editions and roles are found by any word that stands in them. */

type Told = Pick<RolePage, 'name' | 'group' | 'skill' | 'flavour' | 'running'>
export const wordsAbout = ({ name, group, skill, flavour, running }: Told) => [name, groupNames[group], skill, flavour, running].join('\n')

/** What an edition is found by: also what its roles can do, for that is what people remember. */
export const wordsOf = ({
  name,
  name_eng = '',
  desc = '',
  story,
  role_string,
}: Pick<Edition, 'name' | 'story' | 'role_string'> & Partial<Edition>) =>
  [name, name_eng, desc, story, ...rolesOf({ role_string }).flatMap((role) => [role.name, role.skill])].join('\n')

const MOST_WORDS = 5
/** What somebody looks for: all of the words, in any order. */
export const wordsIn = (keywords: string) => keywords.toLowerCase().split(/\s+/).filter(Boolean).slice(0, MOST_WORDS)

/** Finds those that tell of every word. Texts begin with what matters most: the earlier it stands there, the earlier it is found. */
export function find<Told>(all: readonly Told[], tell: (one: Told) => string, keywords: string): Told[] {
  const words = wordsIn(keywords)
  return all
    .map((one) => ({ one, text: tell(one).toLowerCase() }))
    .filter(({ text }) => words.every((word) => text.includes(word)))
    .sort((a, b) => a.text.indexOf(words[0] ?? '') - b.text.indexOf(words[0] ?? ''))
    .map(({ one }) => one)
}
