/*
 * Builds the illustrated lessons for Korvane as arrays of chapters: who each role is, how a game
 * runs and how to play each role. The role pages are derived from rolePages and split by side,
 * while the texts of flow and play are written out here, with step and advice adding the pictures.
 * The arrays are built once, when the module loads, and the numbers in the titles of flow follow
 * their order. withoutAssassin rewrites a finished text afterwards, for games in which two may
 * change sides.
 */
import {
  ASSASSIN,
  BOSS,
  cardOf,
  emblemOf,
  ENCHANTRESS,
  EVIL_LANCELOT,
  KNIGHT,
  LONER,
  SEER,
  SERVANT,
} from '../../../../protocol/games/korvane'
import { rolePages } from '@/rooms/korvane/roles'

/**
 * Nothing here filters by only: the arrays hold each chapter whatever roles are in play, and role
 * and only just carry what a choice needs.
 */
export interface Chapter {
  /** A picture among the files of the service. */
  picture: string
  title: string
  /**
   * Can hold several lines parted by line breaks, as advice makes them; a view that collapses
   * white space would run them together.
   */
  text: string
  /** Whom it is about, if it is about one role. */
  role?: number
  /** The role without which there is nothing to tell. */
  only?: number
}

/**
 * The name is the bare file name, so cup becomes /static/art/cup.svg. Without a fourth argument
 * only stays undefined, and the chapter is tied to no role.
 */
const step = (name: string, title: string, text: string, only?: number): Chapter => ({
  picture: `/static/art/${name}.svg`,
  title,
  text,
  only,
})

/** The same where two may change sides: there 莫甘娜 holds the knife. */
export const withoutAssassin = (text: string) =>
  text.replace('刺客、莫甘娜、爪牙和黑老大互相认识', '莫甘娜和黑老大互相认识，也认得坏兰斯洛特').replaceAll('刺客', '莫甘娜')

/**
 * Both sides keep the order of rolePages. The advice taken from a role is its own text and hides
 * the advice function further down; it follows skill with nothing between them.
 */
const pagesOf = (evil: boolean) =>
  rolePages
    .filter((role) => role.evil === evil)
    .map(({ id, name, skill, advice }): Chapter => ({ picture: cardOf(id), title: name, text: skill + advice, role: id }))

/** Who is who in Korvane. */
export const roles: Record<'bad' | 'good', Chapter[]> = { bad: pagesOf(true), good: pagesOf(false) }

/**
 * withoutAssassin looks for the opening clause of the second chapter word for word. If the wording
 * changes here alone, just the plain swap of 刺客 takes effect and 莫甘娜 is named twice in a row.
 */
export const flow: Chapter[] = [
  step('cup', '1. 胜负规则', '一共五次任务，先赢三次的一方获胜。好人要赢下三次，还要藏好梅林。坏人要破坏三次，或者刺中梅林。'),
  step(
    'cards',
    '2. 确认身份',
    '刺客、莫甘娜、爪牙和黑老大互相认识，奥伯伦和他们互不认识。梅林看得见坏人，只有黑老大藏得住。派西维尔看得见梅林和莫甘娜，却分不清。忠臣什么也不知道。',
  ),
  step('table', '3. 组队', '随机一人先当队长，选出这一轮的队员。大家依次发言，最后队长还可以换一次人。'),
  step('hand', '4. 投票', '公开投票，过半才出发，没过半就换下一位队长。第五位队长是强制轮：再不通过，坏人直接获胜。'),
  step('letter', '5. 做任务', '队员暗中出牌。好人只能出成功，坏人随意。有一张失败，任务就失败；7到10人局的第四个任务要两张。'),
  step(
    'mirror',
    '6. 女神验人',
    '有黑老大才有女神，先交给首位队长的上一位。第二、三、四个任务后，女神看一个人是好是坏，结果只有她知道。被看的人接过女神，谁也不会被看两次。',
    BOSS,
  ),
  step('dagger', '7. 刺杀梅林', '好人先赢三次，坏人商量后由刺客出手：刺中梅林，坏人反败为胜，刺错就输。全体坏人同意，也可以提前动手。'),
  step('heart', '8. 游戏结算', '双方各选出一位MVP。每个人都得到经验，表现好的还有勋章。'),
  step(
    'mask',
    '兰斯洛特局：换边',
    '8到10人局。盾牌上有双箭头的任务，开始前好兰斯洛特和坏兰斯洛特互换阵营，一开局就看得到。站在坏人一边只能出失败牌，站在好人一边只能出成功牌。',
    EVIL_LANCELOT,
  ),
  step(
    'sword',
    '兰斯洛特局：宝剑',
    '队长把宝剑交给一名队员。大家出牌以后，他可以砍一名队员的牌：成功变失败，失败变成功。最后由莫甘娜刺杀梅林。',
    EVIL_LANCELOT,
  ),
]

/** How to play a role well, one thought a line. */
const advice = (role: number, title: string, ...lines: string[]): Chapter => ({
  role,
  picture: emblemOf(role),
  title,
  text: lines.map((line, at) => `${at + 1}. ${line}`).join('\n'),
})

/**
 * The chapter on 兰斯洛特 is written out by hand because advice would number its text and set role,
 * while this one is a single paragraph tied to only.
 */
export const play: Chapter[] = [
  advice(
    ENCHANTRESS,
    '莫甘娜 -- 扮成梅林',
    '派西维尔分不清你和梅林，先骗过他。',
    '像梅林那样说话：少下结论，多问问题。',
    '早点怀疑一个队友，大家会更相信你。',
    '第一个任务不必急着出失败牌。',
    '留意派西维尔保护谁，那人多半是梅林。',
  ),
  advice(
    ASSASSIN,
    '爪牙、刺客 -- 混进队伍',
    '两个坏人同队时，只出一张失败牌。',
    '别总替队友说话，投票也要有变化。',
    '记住谁总能避开坏人，最后一刀用得上。',
  ),
  advice(
    BOSS,
    '黑老大 -- 藏到最后',
    '梅林看不见你，好人的队伍常常有你。',
    '前两个任务出成功，把失败留给关键的一轮。',
    '女神可能看到你，提前想好怎么说。',
  ),
  advice(LONER, '奥伯伦 -- 独自行动', '你不认识队友，他们也不认识你。', '从失败牌和投票里找出他们。', '梅林看得见你，被怀疑时就把水搅浑。'),
  {
    only: EVIL_LANCELOT,
    picture: emblemOf(EVIL_LANCELOT),
    title: '兰斯洛特 -- 看清每一轮的变化',
    text: '坏人和梅林都认得坏兰斯洛特，他自己谁也不认得。换边以后，跟着现在的阵营出牌。',
  },
  advice(SERVANT, '忠臣 -- 看票说话', '谁同意了失败的队伍，就多问他几句。', '说得像知道些什么，替梅林挡住刺客。'),
  advice(
    SEER,
    '梅林 -- 藏住答案',
    '别直接点出坏人，让大家自己得出结论。',
    '偶尔投错一票，刺客就找不到你。',
    '黑老大不在你眼里，别说得太满。',
    '相信派西维尔，他会替你说话。',
  ),
  advice(
    KNIGHT,
    '派西维尔 -- 替梅林挡刀',
    '先分清谁是梅林，谁是莫甘娜。',
    '看两人支持的队伍，失败的那边多半是莫甘娜。',
    '认准以后大胆带队。',
    '装成梅林，让刺客找上你。',
    '别盯着真梅林看，也别总提他。',
  ),
]
