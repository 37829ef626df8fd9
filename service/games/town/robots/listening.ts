import { DEMON, type RolePage, roleOf, roles, trialRoles } from '../../../catalogue/roles'
import { rememberedByValue, remembered } from '../../../remembered'
import { clausesOf, seatsNamed } from '../../opinions'
import type { News } from '../news'
import { CHEF, EMPATH } from '../roles'

/** How robots understand what people write. Everybody at a table hears the same sentences: each is taken apart once. */

const plain = (name: string) => name.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
/** The roles that people at a table may speak of: those of the book, and what players made for this edition. Of two names, the longer one is meant. */
const readerWith = remembered((own: readonly number[]) => {
  const known = [...roles, ...trialRoles, ...own.flatMap((id) => roleOf(id) ?? [])].sort(
    (one, other) => other.name.length - one.name.length,
  )
  const naming = new RegExp(`我(?:真的|真|才|就)?是\\s*(?:一名|一个|那个)?(${known.map(({ name }) => plain(name)).join('|')})`)
  return {
    roleNamed: rememberedByValue((text: string): RolePage | undefined => known.find(({ name }) => text.includes(name))),
    selfNamed: rememberedByValue((text: string): { role: number; rest: string } | undefined => {
      const [words, name] = naming.exec(text) ?? []
      return words ? { role: known.find((role) => role.name === name)!.id, rest: text.replace(words, '') } : undefined
    }),
  }
})
const NOBODY: readonly number[] = []

export const roleNamed = (text: string, own = NOBODY) => readerWith(own).roleNamed(text)

/** Who somebody says to be, and the rest of the sentence. */
export const selfNamed = (text: string, own = NOBODY) => readerWith(own).selfNamed(text)

/** A number of pairs or people: "1对", "两个", "0". */
function countIn(text: string): number | undefined {
  const [, said] = /([0-3零一二两三])\s*(?:对|名|个|位|$|[，。,.])/.exec(text) ?? []
  if (said) return /\d/.test(said) ? Number(said) : { 零: 0, 一: 1, 二: 2, 两: 2, 三: 3 }[said]
  return /没|都是好人/.test(text) ? 0 : undefined
}

/** What somebody only thinks, or doesn't have, is no news. */
const isOpinion = (clause: string) => /觉得|怀疑|像|可能|估计|猜|感觉|认为|应该|八成|没有?(?:什么|任何)?消息/.test(clause)

/** The sentences that tell a fact: what people say around it would only confuse. */
const factsIn = rememberedByValue((text: string) =>
  (text.match(/[^。！？!?]+[。！？!?]*/g) ?? [])
    .map((sentence) =>
      clausesOf(sentence).some(isOpinion)
        ? sentence
            .split(/(?<=[，；,;])/)
            .filter((clause) => !isOpinion(clause))
            .join('')
        : sentence,
    )
    .filter((sentence) => /\d|号|[一两]对|个|恶魔|坏人|好人|邪恶|外来者|^\s*[有没]/.test(sentence))
    .join(''),
)
/** Whether the clause that names what it is about denies it, or a short answer does. "信不信由你们" denies nothing. */
const isDenied = (text: string, what: string) =>
  clausesOf(text).some((clause) => (clause.includes(what) || /^\s*没/.test(clause)) && /没|不(?!信)/.test(clause))

/** What somebody tells as news. `asked` are the seats that a short "有" is about, `role` is who the speaker says to be, `neighbours` who sat beside them. */
export function newsIn(
  said: string,
  { asked = [], role, own, neighbours }: { asked?: number[]; role?: number; own?: readonly number[]; neighbours(): number[] },
): News | undefined {
  const text = factsIn(said)
  // A quarrel about a role is no news.
  if (/[?？]|请|冒充|说自己|抢了/.test(text)) return undefined
  const named = seatsNamed(text)
  const seats = named.length ? named : asked
  const count = named.length ? undefined : countIn(text)
  if (count !== undefined && (/\d\s*对|[一两]对|坐在一起|相邻/.test(text) || role === CHEF)) return { kind: 'pairs', count }
  if (/邻座|左右|两边/.test(text) || (role === EMPATH && !named.length)) {
    const some = countIn(text)
    return some === undefined ? undefined : { kind: 'neighbours', seats: neighbours(), count: some }
  }
  if (/没有?外来者/.test(text)) return { kind: 'noOutsiders' }
  const about = roleNamed(text, own)
  if (about && named.length) {
    const found = !isDenied(text, about.name)
    if (about.group === DEMON && (named.length > 1 || !found)) return { kind: 'demon', seats: named, found }
    return found ? { kind: 'role', seats: named, role: about.id } : undefined
  }
  return seats.length && /恶魔|^\s*(有|没)/.test(text) ? { kind: 'demon', seats, found: !isDenied(text, '恶魔') } : undefined
}

/** Whom somebody shoots: "我向3号开枪". */
export function shotIn(text: string): number | undefined {
  const shot =
    /(?:我|就)[^，。]{0,4}(?:向|朝|对|射)[^，。]{0,2}?(?:\d{1,2}|十?[一二三四五六七八九十])\s*号[^，。]{0,3}(?:开枪|放箭|射箭|$|[！!。])/.exec(
      text,
    )?.[0]
  return shot === undefined || !/射|枪|箭/.test(shot) || /[?？]/.test(text) ? undefined : seatsNamed(shot)[0]
}
