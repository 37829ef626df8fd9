import type { Edition, EditionDraft, Rows, Shared } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { accountOf } from '../accounts/account'
import type { Page } from '../pages'
import { readEach } from '../trouble'
import { official, rolesOf } from './official'
import { wordsOf } from './search'
import {
  addWork,
  changeWork,
  type Draft,
  isOffered,
  mayUse,
  type Opinion,
  opinionsOf,
  pageOf,
  setOpinion,
  type Work,
  workOf,
  worksBy,
  worksNaming,
} from './works'
import { sharedWorks, type Wanted } from './workshop'

/** The editions that players can read and choose: the official ones, and those that players make. */

function editionFrom({ id, author, version, name, draft }: Work): Edition {
  const told = JSON.parse(draft) as EditionDraft
  return {
    ...told,
    id,
    version,
    name,
    name_eng: '',
    desc:
      told.story ||
      rolesOf(told)
        .map((role) => role.name)
        .join('、'),
    edition_type: 2,
    difficulty: 2,
    suggest_min_player: told.min_player,
    suggest_max_player: told.max_player,
    user_id: accountOf(author)?.korvaneId ?? 0,
  }
}

/** An edition as it is now, or as a room began with it. */
export function openEdition(id: number, version?: number): Edition | undefined {
  const found = official.find((edition) => edition.id === id) ?? workOf('edition', id, version)
  return found && 'draft' in found ? readEach('Work', [found], editionFrom)[0] : found
}
const isOfficial = (id: number) => official.some((edition) => edition.id === id)
/** Whether somebody may read an edition: some are for their author alone. */
export const mayOpen = (id: number, uId: AccountId) => isOfficial(id) || mayUse('edition', id, uId)
/** An edition that somebody can choose now. One that was deleted can still be read, but no longer chosen. */
export const offeredEdition = (id: number, uId: AccountId) =>
  isOfficial(id) || (isOffered('edition', id) && mayOpen(id, uId)) ? openEdition(id) : undefined

const workFrom = ({ name, ...draft }: EditionDraft): Draft => ({ name, image: draft.image, draft, words: wordsOf({ name, ...draft }) })
export const saveEdition = (author: AccountId, draft: EditionDraft) => addWork('edition', author, workFrom(draft))
export const changeEdition = (author: AccountId, id: number, draft: EditionDraft) => changeWork('edition', author, id, workFrom(draft))

export const playEdition = (uId: AccountId, edition: number) => setOpinion(uId, edition, 'play', true)

export function editionsBy(author: AccountId, page: Page): Rows<Edition> {
  const found = worksBy('edition', author, page)
  return { ...found, rows: readEach('Work', found.rows, editionFrom) }
}

/** Editions that somebody follows, or has played. */
const chosenBefore = (uId: AccountId, opinion: Opinion) => opinionsOf(uId, opinion).filter((id) => mayOpen(id, uId))

/** Reads only those that stand on the page. */
function opened(ids: number[], page: Page): Rows<Edition> {
  const { total, rows: wanted } = pageOf(ids, page)
  return { total, rows: wanted.flatMap((id) => openEdition(id) ?? []) }
}
export const followedEditions = (uId: AccountId, page: Page) => opened(chosenBefore(uId, 'follow'), page)
/** What somebody played lately, and behind it the official ones. */
export const familiarEditions = (uId: AccountId, page: Page) =>
  opened([...new Set([...chosenBefore(uId, 'play'), ...official.map(({ id }) => id)])], page)

/** The newest editions that play a role. */
export const editionsWith = (role: number): Edition[] => readEach('Work', worksNaming(role), editionFrom)

export const sharedEditions = (viewer: AccountId, wanted: Wanted): Promise<Rows<Edition & Shared>> =>
  sharedWorks('edition', editionFrom, viewer, wanted)
