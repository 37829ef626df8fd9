import type { RoleGroup } from '../../../protocol/endpoints/myCommon'
import { DEMON, MINION, OUTSIDER, type RoleCard, TOWNSFOLK } from '../../../protocol/games/drovaskRoles'

/** What the book of roles tells beside a role's card. Other roles stand in double square brackets. */
export interface RoleStory {
  flavour: string
  /** What the storyteller does for the role. */
  running: string
  examples: string[]
  /** How many townsfolk it turns into outsiders. */
  outsiders?: number
  /** What players note on seats because of it. */
  marks?: string[]
}

export interface RolePage extends RoleCard, RoleStory {
  /** What a player adds to a role of their own. */
  own?: OwnRole
}

export interface OwnRole {
  image: string
  /** Wakes in the first night, and in all later ones; what the storyteller may say or ask then. */
  wakes: { first: boolean; later: boolean }
  hints: { first: string; later: string }
  /** Changes how a game is set up, in a way that its text tells. */
  special: boolean
  /** Names of marks that the storyteller puts on the role itself, or on anybody. */
  marks: string[]
  allMarks: string[]
}

export { DEMON, MINION, OUTSIDER, TOWNSFOLK }
export const FABLED = 6
export const groupNames: Record<number, string> = { [TOWNSFOLK]: '镇民', [OUTSIDER]: '外来者', [MINION]: '爪牙', [DEMON]: '恶魔' }

export const isEvilGroup = (group: RoleGroup) => group === MINION || group === DEMON
