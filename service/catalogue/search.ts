import type { Edition } from '../../protocol/endpoints/myCommon'
import { rolesOf } from './editions'
import type { RolePage } from './roles'
import { wordsIn } from './works'

/** Editions and roles are found by any word that stands in them. */

export const wordsAbout = ({ name, skill, flavour, running }: Pick<RolePage, 'name' | 'skill' | 'flavour' | 'running'>) => [name, skill, flavour, running].join('\n')

/** Whoever remembers what a role could do finds the edition by it. */
export const wordsOf = ({ name, name_eng = '', desc = '', story, role_string }: Pick<Edition, 'name' | 'story' | 'role_string'> & Partial<Edition>) =>
  [name, name_eng, desc, story, ...rolesOf({ role_string }).flatMap((role) => [role.name, role.skill])].join('\n')

export function isFound(keywords: string, words: string): boolean {
  const all = words.toLowerCase()
  return wordsIn(keywords).every((word) => all.includes(word))
}
