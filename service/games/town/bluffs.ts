import { type RolePage, TOWNSFOLK } from '../../catalogue/roles'
import { dice, shuffled } from '../chance'
import { nameOf, seatsOf, type Town } from './town'

/** Townsfolk that nobody holds or believes to be: the evil side is told three of them, which it can safely claim. */
export function safeRoles(town: Town, edition: RolePage[]): number[] {
  const taken = seatsOf(town).flatMap((seat) => [town.players[seat]!.role, town.players[seat]!.shown])
  const free = edition.filter(({ id, group }) => group === TOWNSFOLK && !taken.includes(id)).map(({ id }) => id)
  return shuffled(free, dice(town, 11)).slice(0, 3)
}

export const bluffAdvice = (roles: number[]) =>
  roles.length ? `场上没有${roles.map(nameOf).join('、')}，你可以放心假扮` : '场上的镇民一个不缺，假扮谁都要小心'
