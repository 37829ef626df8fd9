import type { Edition } from '../../protocol/endpoints/myCommon'
import { rolesOf } from './editions'
import { groupNames, type RolePage } from './roles'
import { wordsIn } from './works'

/** Editions and roles are found by any word that stands in them. */

type Told = Pick<RolePage, 'name' | 'group' | 'skill' | 'flavour' | 'running'>
export const wordsAbout = ({ name, group, skill, flavour, running }: Told) => [name, groupNames[group], skill, flavour, running].join('\n')

/** Whoever remembers what a role could do finds the edition by it. */
export const wordsOf = ({ name, name_eng = '', desc = '', story, role_string }: Pick<Edition, 'name' | 'story' | 'role_string'> & Partial<Edition>) =>
  [name, name_eng, desc, story, ...rolesOf({ role_string }).flatMap((role) => [role.name, role.skill])].join('\n')

/** Those that tell of every word, whoever is called so first. */
export function find<Told extends { name: string }>(all: readonly Told[], tell: (one: Told) => string, keywords: string): Told[] {
  const words = wordsIn(keywords)
  const holds = (text: string) => words.every((word) => text.toLowerCase().includes(word))
  return all.filter((one) => holds(tell(one))).sort((a, b) => Number(holds(b.name)) - Number(holds(a.name)))
}
