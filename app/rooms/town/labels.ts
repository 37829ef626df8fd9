import { findRole } from '@/components/catalogue/findRole'
import { LEADER } from '../../../protocol/rooms'
import type { Role } from '../../../protocol/endpoints/myCommon'
import type { SeatEntry } from '../../../protocol/records'
import { camps, DRUNK, isEvilGroup } from './camps'
import { groupOf, type BuiltInGroup } from './roles'

/** Labels under the pictures of players: who they are, as far as the viewer may know. */

export interface Label {
  user_identity: string
  user_identity_color: string
}
export const noLabel: Label = { user_identity: '', user_identity_color: '' }

/** What a viewer knows when reading a label. */
export interface Viewer {
  isStoryteller: boolean
  /** The viewer's own role. */
  role: number
  /** The roles that the viewer guesses for others, by public number; empty for none. */
  marks: Readonly<Record<number, number | ''>>
  /** The roles of the edition in play. */
  roles: readonly Pick<Role, 'id' | 'name' | 'group'>[]
}

const storyteller: Label = { user_identity: '神王说书人', user_identity_color: '#94e49b' }

const nameOf = ({ roles }: BuiltInGroup, role: number) => roles.find(({ roleId }) => roleId === Number(role))?.roleName ?? ''

/** `showRole` is what the player believes to be, `selfRole` what they are. Evil roles stay hidden behind their camp, except the viewer's own and guessed ones. */
export function roleLabel({ userBase, userGame }: Pick<SeatEntry, 'userBase' | 'userGame'>, viewer: Viewer): Label {
  const mark = viewer.marks[userBase.korvaneId]
  const shown = findRole(viewer.roles, mark || userGame.showRole)
  if (!shown) return noLabel
  const { colour, name: camp } = camps[shown.group]
  if (viewer.isStoryteller && findRole(viewer.roles, userGame.selfRole)?.name === DRUNK)
    return { user_identity: shown.name === DRUNK ? DRUNK : `酒/${shown.name}`, user_identity_color: camps[2].colour }
  const isTold = viewer.isStoryteller || mark || !isEvilGroup(shown.group) || Number(shown.id) === viewer.role
  return { user_identity: isTold ? shown.name : camp, user_identity_color: colour }
}

export const labelOf = (entry: SeatEntry, viewer: Viewer) => (entry.userGame.seqId === LEADER ? storyteller : roleLabel(entry, viewer))

/** In the quick room the evil know each other by name, and the good know only themselves. What somebody guessed always shows. */
export function quickLabel({ isSelf, userBase, userGame }: SeatEntry, { role, marks }: Pick<Viewer, 'role' | 'marks'>): Label {
  const mark = marks[userBase.korvaneId]
  const group = groupOf(mark || userGame.showRole)
  const own = groupOf(role)
  const isTold = mark || (isEvilGroup(own?.id) ? isEvilGroup(group?.id) : isSelf === 1 && own && own === group)
  return group && isTold ? { user_identity: nameOf(group, mark || userGame.showRole), user_identity_color: group.headerColor } : noLabel
}

/** Once a game is over, everybody's role is known by name. */
export function builtInLabel(role: number): Label {
  const group = groupOf(role)
  return group ? { user_identity: nameOf(group, role), user_identity_color: group.headerColor } : noLabel
}
