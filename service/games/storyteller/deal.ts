/*
 * Deals the roles that the storyteller picked. The ids in roleConfig are matched against the
 * script and their groups checked against the number of seats, and only then are the cards
 * shuffled and laid out by seat. The refusals come before the new state is built, so a failed deal
 * leaves the old one as it was.
 */
import { Refusal } from '../../api'
import { chosenRoles, chosenScript } from '../../catalogue/chosen'
import { type RolePage, TOWNSFOLK } from '../../catalogue/roles'
import { readJson } from '../../json'
import type { Given, Moment } from '../game'
import { wrongGroups } from '../town/counts'
import { shuffled } from '../chance'
import { called } from '../record'
import { DRUNK } from '../town/roles'
import { keepInStory, nameOf, type Player, seatsOf } from '../town/town'
import type { ToldTown } from './state'

function idsIn(text = ''): number[] {
  const ids = readJson(text)
  return Array.isArray(ids) ? ids.map(Number) : []
}

function readRoles(text: string | undefined, edition: RolePage[]): RolePage[] {
  const ids = idsIn(text)
  const picked = edition.filter(({ id }) => ids.includes(id))
  // An unknown or repeated id makes the counts differ: 5, 5, 9 finds at most two roles for three
  // ids. A text that holds no list counts as empty and is refused too.
  if (!picked.length || picked.length !== ids.length) throw new Refusal('有的角色不在这个剧本里')
  return picked
}

/** The townsfolk that the drunk is told to be; nobody else may be the same. */
function disguise(edition: RolePage[], picked: RolePage[], wanted: string | undefined): number {
  const role = edition.find(({ id }) => id === Number(wanted))
  if (role?.group !== TOWNSFOLK) throw new Refusal('请选择酒鬼要假扮的角色')
  if (picked.some(({ id: taken }) => taken === role.id)) throw new Refusal('酒鬼要假扮一个不在场的镇民')
  return role.id
}

/** Gives every player one of the storyteller's roles. */
export function deal(state: ToldTown, given: Given, { random, options }: Moment): ToldTown {
  const edition = chosenRoles(options)
  const picked = readRoles(given.roleConfig, edition)
  const seats = seatsOf(state)
  const wrong = wrongGroups(seats.length, picked)
  if (wrong.length) throw new Refusal(`${wrong.join('、')}还未设定完成`)
  const believes = picked.some(({ id }) => id === DRUNK) ? disguise(edition, picked, given.drunkardShowRoleId) : 0

  // The role is what a player really is, shown is what they are told; the two differ for the drunk
  // alone.
  const cards = shuffled(picked, random).map(({ id }): Player => ({ role: id, shown: id === DRUNK ? believes : id, hasVote: true }))
  const players = Object.fromEntries(seats.map((seat, at) => [seat, cards[at]!]))
  // The story names the real role, so the drunk is listed as the drunk.
  const list = seats.map((seat) => `${called(seat)}${nameOf(players[seat]!.role)}`)
  return keepInStory({ ...state, round: 1, players, script: chosenScript(options) }, `身份：${list.join('，')}`)
}
