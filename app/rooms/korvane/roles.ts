import {
  ASSASSIN,
  BOSS,
  emblemOf,
  ENCHANTRESS,
  EVIL_LANCELOT,
  GOOD_LANCELOT,
  hint,
  KNIGHT,
  LONER,
  MINION,
  roles as known,
  SEER,
  SERVANT,
} from '../../../protocol/games/korvane'
import type { RoleCard } from '../game'

/** The roles of Korvane as players read about them. */

export interface RolePage {
  id: number
  name: string
  evil: boolean
  /** What it knows or can do, and how to play it. */
  skill: string
  advice: string
}

const page = (id: number, skill: string, advice: string): RolePage => ({ id, ...known[id]!, skill, advice })

export const rolePages: readonly RolePage[] = [
  page(ASSASSIN, '好人完成三次任务后，你有一次出手的机会。刺中梅林，坏人反败为胜。', '留意谁总能避开坏人，他很可能就是梅林。'),
  page(ENCHANTRESS, '在派西维尔眼里，你和梅林一模一样。', '学着像梅林那样说话，让他保护错人。'),
  page(MINION, '你认识队友，队友也认识你。', '该出成功还是失败，要和他们想到一起。'),
  page(BOSS, '你认识队友，梅林却看不见你。', '别浪费这份信任，最关键的一票常常在你手里。'),
  page(LONER, '你和队友互不认识，梅林能看见你。', '从发言和投票里把队友找出来。'),
  page(
    EVIL_LANCELOT,
    '坏人和梅林认得你，你谁也不认得。站在坏人这边只能出失败牌，换到好人那边只能出成功牌。',
    '只在兰斯洛特局登场。每次互换阵营，都重新想想该帮谁。',
  ),
  page(SEER, '你看得见坏人，只有黑老大藏得住。', '帮好人避开他们，又不能让刺客认出你。'),
  page(KNIGHT, '你看得见梅林和莫甘娜，却分不清谁是谁。', '认出梅林，站出来替他挡刀。'),
  page(SERVANT, '你没有额外的线索。', '听发言，看投票，把可靠的人带进队伍。'),
  page(
    GOOD_LANCELOT,
    '你谁也不认得。站在好人这边只能出成功牌，换到坏人那边只能出失败牌。',
    '只在兰斯洛特局登场。每次互换阵营，都重新想想该帮谁。',
  ),
]
export const rolePage = (id: number | undefined) => rolePages.find((role) => role.id === id)

/** What each side plays for. */
export const goals = { good: '好人阵营，完成三次任务', evil: '坏人阵营，破坏三次任务' }

const sideColours = { good: 'var(--side-good)', evil: 'var(--side-evil)' }
const colourOf = (evil: boolean) => sideColours[evil ? 'evil' : 'good']

/** Hints: what somebody may know of a player whose role is hidden. */
const hints: Readonly<Record<number, Pick<RoleCard, 'name' | 'colour'>>> = {
  [hint.good]: { name: '好人', colour: sideColours.good },
  [hint.evil]: { name: '坏人', colour: sideColours.evil },
  [hint.seerOrEnchantress]: { name: '梅/莫', colour: 'var(--camp-traveller)' },
}

/** The label of a seat: a role, or a hint. */
export function labelOf(shown: number): Pick<RoleCard, 'name' | 'colour'> | undefined {
  const role = known[shown]
  return role ? { name: role.short ?? role.name, colour: colourOf(role.evil) } : hints[shown]
}

export function roleCard(id: number): RoleCard | undefined {
  const role = known[id]
  return role && { name: role.name, picture: emblemOf(id), colour: colourOf(role.evil) }
}

/** Whether a role can be dealt: with Lancelots some are missing, and only there those two play. */
export const isDealt = (role: number, lancelots: boolean) =>
  !(lancelots ? [ASSASSIN, MINION] : [GOOD_LANCELOT, EVIL_LANCELOT]).includes(role)

/** What players can note about each other. */
export const roleGroups = (lancelots: boolean) =>
  [false, true].map((evil) => ({
    headerColor: colourOf(evil),
    roles: rolePages
      .filter((role) => role.evil === evil && isDealt(role.id, lancelots))
      .map(({ id, name }) => ({ roleId: id, roleName: known[id]!.short ?? name })),
  }))
