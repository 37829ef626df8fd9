/*
 * Turns what a player typed into a role and stores it as a work, then reads works back as pages
 * and records. readRole checks the fields and shapes the draft, saveRole stores it with its search
 * words, and roleFrom rebuilds the page from the stored JSON. Loading the module also registers
 * the lookup behind roleOf for ids that no built-in role has.
 */
import type { Role, RoleDraft, Rows, Shared } from '../../protocol/endpoints/myCommon'
import { modifiers } from '../../protocol/games/drovask'
import type { AccountId } from '../../protocol/records'
import { cleanLines, cleanText } from '../accounts/words'
import { Refusal, type Wire } from '../api'
import { ownPicture } from '../uploads/store'
import { readEach } from '../trouble'
import { bookRecord } from './records'
import { DEMON, fabledRoles, lookForOthersIn, type RolePage, roles, TOWNSFOLK, trialRoles } from './roles'
import { wordsAbout } from './search'
import { addWork, FIRST_WORK, type Work, workOf, worksBy } from './works'
import { sharedWorks, type Wanted } from './workshop'

/** The roles that players make. Nobody ever changes one: whoever plays it knows what it can do. */

type Told = Omit<RolePage, 'id' | 'name' | 'examples' | 'outsiders'>

/**
 * The name is kept beside the draft, not in it, so it is put back here after the spread. The empty
 * examples let roleDetail map over them as with any page.
 */
const roleFrom = ({ id, name, draft }: Pick<Work, 'id' | 'name' | 'draft'>): RolePage => ({
  ...(JSON.parse(draft) as Told),
  id,
  name,
  examples: [],
  ...(modifiers[name] && { outsiders: Number(modifiers[name]) }),
})

/** Games ask for them all the time. */
const known = new Map<number, RolePage>()
// An id that leads to no role is not remembered, so the next call asks again. Past 5000 pages the
// whole map is emptied and fills up anew.
lookForOthersIn((id) => {
  const held = known.get(id)
  if (held) return held
  const work = Number.isSafeInteger(id) && id >= FIRST_WORK ? workOf('role', id) : undefined
  if (!work) return undefined
  if (known.size > 5000) known.clear()
  const [role] = readEach('Work', [work], roleFrom)
  if (role) known.set(id, role)
  return role
})

const official = new Set([...roles, ...trialRoles, ...fabledRoles].map(({ name }) => name))
const MOST_MARKS = 10

/**
 * Compares the cleaned name, so spaces around an official name don't get it through.
 */
function nameOf(text: string) {
  const name = cleanText(text, 5, '角色名称最多5个字')
  if (!name) throw new Refusal('请输入角色名称')
  if (official.has(name)) throw new Refusal(`已经有官方角色叫${name}了，请换一个名字`)
  return name
}

function groupOf(text: string | undefined) {
  // A missing field becomes NaN, which isInteger turns down.
  const group = Number(text)
  if (!(Number.isInteger(group) && group >= TOWNSFOLK && group <= DEMON)) throw new Refusal('请选择角色分类')
  return group as RolePage['group']
}

const long = (text = '') => cleanLines(text, 200, '每段最多200个字')
const marks = (text = '') => {
  // Empty pieces go before the count: “靠岸,,起雾” makes two marks, not three.
  const names = text
    .split(',')
    .map((name) => cleanText(name, 12, '标记最多12个字'))
    .filter(Boolean)
  if (names.length > MOST_MARKS) throw new Refusal(`标记最多${MOST_MARKS}个`)
  return names
}

/** What somebody wrote, as the book takes it. */
export function readRole(given: Wire<RoleDraft>, uId: AccountId): Told & { name: string } {
  const name = nameOf(given.name ?? '')
  const group = groupOf(given.group)
  const skill = long(given.ability_s)
  if (!skill) throw new Refusal('请输入角色能力')
  // No picture gives '', which passes; undefined from ownPicture is what refuses.
  const image = given.image ? ownPicture(given.image, uId) : ''
  if (image === undefined) throw new Refusal('请重新上传角色示意图')
  return {
    name,
    group,
    brief: skill,
    skill,
    flavour: long(given.flavour_text),
    running: long(given.how_to_run),
    own: {
      image,
      wakes: { first: given.first_night_seq === '1', later: given.other_night_seq === '1' },
      hints: { first: long(given.st_first_night), later: long(given.st_other_night) },
      special: given.special_tag === '1',
      marks: marks(given.tag),
      allMarks: marks(given.all_tag),
    },
  }
}

export function saveRole(author: AccountId, { name, ...draft }: Told & { name: string }, isOpen = true): number {
  return addWork('role', author, { name, image: draft.own!.image, draft, words: wordsAbout({ name, ...draft }) }, isOpen)
}

const recordOf = (work: Work) => bookRecord(roleFrom(work))
/** The newest roles that somebody made; an edition has room for a third of them. */
export const rolesBy = (author: AccountId): Role[] => readEach('Work', worksBy('role', author, { page: 1, size: 100 }).rows, recordOf)
export const sharedRoles = (viewer: AccountId, wanted: Wanted): Promise<Rows<Role & Shared>> =>
  sharedWorks('role', recordOf, viewer, wanted)
