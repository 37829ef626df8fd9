/*
 * Registers the operations through which phones read editions and roles; importing the module is
 * enough, and it loads its neighbours such as `./making` for the same effect. Parameters arrive as
 * texts, are turned into numbers, pages or search wishes here, and go on to the modules that hold
 * the works. Reading a single edition goes through one gate, `open`, which decides whether the
 * asker may see it. What it withholds becomes an empty list, or the first official edition in the
 * guide.
 */
import { myCommon, type Workshop } from '../../protocol/endpoints/myCommon'
import type { Account } from '../accounts/account'
import { Refusal, serve, type Wire } from '../api'
import { type Page, pageAsked } from '../pages'
import { placeOf } from '../rooms/room'
import { oneOf } from '../shapes'
import { official, rolesOf } from './official'
import { guideTo } from './guide'
import './handbook'
import './making'
import './review'
import { rolesBy, sharedRoles } from './ownRoles'
import { bookRecord, roleDetail } from './records'
import { fabledRoles, isEvilGroup, roleOf, roles, trialRoles } from './roles'
import { find, wordsAbout, wordsOf } from './search'
import { editionsBy, editionsWith, familiarEditions, followedEditions, mayOpen, openEdition, sharedEditions } from './editions'
import { mayUse, pageOf } from './works'
import { favourites, type Wanted } from './workshop'

/** What phones read in the book of editions and roles. */

const pageIn = ({ page, page_size }: Wire<{ page: number; page_size: number }>): Page => pageAsked(page, page_size)

/** What its author alone may see is read by everybody in a room that plays it. */
function open({ edition_id, version }: Wire<{ edition_id: number; version?: number }>, { uId }: Account) {
  const id = Number(edition_id)
  // Room options are kept as texts, hence the comparison with `String(id)`. Sitting in the room
  // replaces the check of ownership, but only for the edition played there.
  const isPlayed = placeOf(uId)?.options.editionId === String(id)
  // A version that is absent, 0 or not a number becomes `undefined`, which asks for the edition as
  // it is now.
  return isPlayed || mayOpen(id, uId) ? openEdition(id, Number(version) || undefined) : undefined
}

serve(myCommon.getEditionList, () => official)
serve(myCommon.get_edition_by_id, (wanted, { account }) => {
  const edition = open(wanted, account)
  return edition ? [edition] : []
})
serve(myCommon.get_offical_borad_list, ({ keywords = '', ...page }) => pageOf(find(official, wordsOf, keywords), pageIn(page)))
serve(myCommon.get_commonly_edition_list, (page, { account }) => familiarEditions(account.uId, pageIn(page)))
serve(myCommon.get_follow_edition_list, (page, { account }) => followedEditions(account.uId, pageIn(page)))
serve(myCommon.get_customer_edition_list, (page, { account }) => editionsBy(account.uId, pageIn(page)))
/**
 * Any other value of `mine` means everybody's works, and only the text "1" asks for the hot ones,
 * so odd input widens the list and is not refused.
 */
const inWorkshop = ({ keywords = '', is_hot, mine, ...page }: Wire<Workshop>): Wanted => ({
  ...pageIn(page),
  whose: mine === 'followed' || mine === 'own' ? mine : 'all',
  keywords,
  hot: is_hot === '1',
})
serve(myCommon.get_creativity_edition_list, (wanted, { account }) => sharedEditions(account.uId, inWorkshop(wanted)))
serve(myCommon.get_creativity_role_list, (wanted, { account }) => sharedRoles(account.uId, inWorkshop(wanted)))

/** All roles that the asker made, as if they were an edition. */
const OWN_ROLES = 10_001
// The reserved number has to be caught before `open`, which would look for an edition with that
// id.
serve(myCommon.getRoleList, (wanted, { account }) => {
  if (Number(wanted.edition_id) === OWN_ROLES) return rolesBy(account.uId)
  const edition = open(wanted, account)
  return edition ? rolesOf(edition).map(bookRecord) : []
})
serve(myCommon.get_fabled_role_list, () => fabledRoles.map(bookRecord))
serve(myCommon.get_test_role_list, () => trialRoles.map(bookRecord))
// The search runs over the whole book and paging comes last, so a match is found on whichever page
// it falls.
serve(myCommon.get_offical_role_list, ({ keywords = '', ...page }) =>
  pageOf(find(roles, wordsAbout, keywords).map(bookRecord), pageIn(page)),
)
// The search for editions that play the role comes last, and runs only for a player's role that
// the asker may not use directly. An unknown role and a hidden one get the same refusal.
serve(myCommon.get_offical_role_detail, ({ id }, { account }) => {
  const role = roleOf(Number(id))
  // A private role is read by its author, and by whoever finds an edition that plays it.
  if (!role || (role.own && !mayUse('role', role.id, account.uId) && !editionsWith(role.id).length)) throw new Refusal('没有找到这个角色')
  return roleDetail(role)
})
serve(myCommon.getRoleinfo, ({ type }, { account }) => guideTo(open({ edition_id: type }, account) ?? official[0]!))
/** Words to look for, by type: for official editions and roles, and for players' ones. */
const hotWords = {
  // Functions, not lists, so that the favourites are worked out at each request and not once at
  // start.
  1: () => official.map(({ name }) => name),
  2: () => roles.filter(({ group }) => isEvilGroup(group)).map(({ name }) => name),
  3: () => favourites('edition'),
  4: () => favourites('role'),
}
// The shape turns the text into one of the four numbers, so the lookup in `hotWords` always finds
// a function.
serve(myCommon.get_hot_key_words, { type: oneOf(1, 2, 3, 4) }, ({ type }) =>
  hotWords[type]().map((search_keywords) => ({ search_keywords })),
)
