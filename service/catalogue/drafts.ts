import type { EditionDraft } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { cleanLines, cleanText } from '../accounts/words'
import { numbersIn, Refusal, type Wire } from '../api'
import { smallGroups } from '../games/town/counts'
import { readJson } from '../json'
import { ownPicture } from '../uploads/store'
import { nights, rolesOf } from './official'
import { roles, trialRoles } from './roles'
import { mayUse } from './works'

/** What players write into an edition, as the book takes it. */

const FEWEST = 5
const MOST = 12
const MOST_ROLES = 36
/** Room for that many roles with all that can be told of them. */
const LONGEST_FILE = 60_000

const dealt = [...roles, ...trialRoles]

function nameOf(text: string) {
  const name = cleanText(text, 10, '剧本名称最多10个字')
  if (!name) throw new Refusal('请输入剧本名称')
  return name
}

/** Comes first: to look up each of a great many would keep everybody else waiting. */
function countRoles({ length }: readonly unknown[]) {
  if (length > MOST_ROLES) throw new Refusal(`最多配置${MOST_ROLES}个角色`)
}

function rolesIn(ids: number[], uId: AccountId) {
  countRoles(ids)
  const known = [...new Set(ids)].filter((wanted) => dealt.some(({ id }) => id === wanted) || mayUse('role', wanted, uId))
  if (!known.length || known.length !== ids.length) throw new Refusal('有的角色不存在')
  return known
}

const tooSmall = (players: number, ids: number[]) => smallGroups(players, rolesOf({ role_string: String(ids) }))
/** A story without a demon has no end. */
function fill(players: number, ids: number[]) {
  const groups = tooSmall(players, ids)
  if (groups.length) throw new Refusal(`${players}人局还缺${groups.join('、')}`)
}

function pictureAt(url: string, uId: AccountId) {
  const own = ownPicture(url, uId)
  if (!own) throw new Refusal('请上传剧本图标')
  return own
}

export function draftFrom(given: Wire<EditionDraft>, uId: AccountId): EditionDraft {
  const ids = rolesIn(numbersIn(given.role_string), uId)
  const [least, most] = [Number(given.min_player), Number(given.max_player)]
  const isRange = Number.isInteger(least) && Number.isInteger(most) && least >= FEWEST && least <= most && most <= MOST
  if (!isRange) throw new Refusal('请设置人数范围')
  fill(most, ids)
  const order = (text: string | undefined) => String([...new Set(numbersIn(text))].filter((id) => ids.includes(id)))
  return {
    name: nameOf(given.name ?? ''),
    image: pictureAt(given.image ?? '', uId),
    story: cleanLines(given.story ?? '', 500, '故事最多500个字'),
    role_string: String(ids),
    first_night_action_order: order(given.first_night_action_order),
    other_night_action_order: order(given.other_night_action_order),
    min_player: least,
    max_player: most,
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null
const idOf = (entry: unknown): number => {
  const named = isRecord(entry) ? (entry.id ?? entry.name) : entry
  return dealt.find(({ id, name }) => id === Number(named) || name === named)?.id ?? NaN
}

/** An edition from a file: a list of roles, by name or number, or a record of `name` and `roles`. It is for as many as its roles can seat. */
export function draftFromFile(text: string, uId: AccountId): EditionDraft {
  if (text.length > LONGEST_FILE) throw new Refusal('文件太大了')
  const file = readJson(text)
  if (file === undefined) throw new Refusal('JSON格式错误')
  const { name = '导入的剧本', roles: entries = file } = isRecord(file) ? file : {}
  if (!Array.isArray(entries)) throw new Refusal('文件里没有角色')
  countRoles(entries)
  const ids = rolesIn(entries.map(idOf), uId)
  let most = MOST
  while (most > FEWEST && tooSmall(most, ids).length) most--
  fill(most, ids)
  return {
    name: nameOf(String(name)),
    image: '',
    story: '',
    role_string: String(ids),
    ...nights(ids),
    min_player: FEWEST,
    max_player: most,
  }
}
