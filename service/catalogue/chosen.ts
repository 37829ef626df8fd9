import type { Edition } from '../../protocol/endpoints/myCommon'
import { numbersIn } from '../api'
import { official, rolesOf } from './official'
import { roleOf } from './roles'

/** What a room keeps of its edition: it can be played to the end whatever becomes of the book. */
export const chosen = ({ id, version = 0, edition_type, role_string, ...edition }: Edition) => ({
  editionId: String(id),
  editionVersion: String(version),
  roles: role_string,
  most: String(edition.max_player),
  // Official ones go by the book.
  firstNight: edition_type === 1 ? '' : edition.first_night_action_order,
  laterNights: edition_type === 1 ? '' : edition.other_night_action_order,
})

/** What is special about an edition that a player made. */
export function chosenScript({ roles, firstNight, laterNights }: Readonly<Record<string, string>>) {
  const own = numbersIn(roles).filter((id) => roleOf(id)?.own)
  return firstNight || laterNights || own.length ? { own, first: numbersIn(firstNight), later: numbersIn(laterNights) } : undefined
}

/** Which roles a room can deal: those of the first official edition until somebody chooses another. */
export const chosenRoles = ({ roles }: Readonly<Record<string, string>>) => rolesOf(roles ? { role_string: roles } : official[0]!)

/** How many players the chosen edition is for. */
export const chosenMost = ({ most }: Readonly<Record<string, string>>) => Number(most) || official[0]!.max_player
