import { type Ability, DEMON, MINION, OUTSIDER, TOWNSFOLK } from '../../../protocol/abilities'
import type { RoleGroup } from '../../../protocol/endpoints/myCommon'

/** What the book of roles tells beside an ability. Other roles stand in double square brackets. */
export interface Story {
  flavour: string
  /** What the storyteller does for the role. */
  running: string
  examples: string[]
  /** How many townsfolk it turns into outsiders. */
  outsiders?: number
}

export interface RolePage extends Ability, Story {}

export { DEMON, MINION, OUTSIDER, TOWNSFOLK }
export const FABLED = 6

export const isEvil = (group: RoleGroup) => group === MINION || group === DEMON
