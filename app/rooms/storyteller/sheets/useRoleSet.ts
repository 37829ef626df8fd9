/*
 * Holds the storyteller's picks, edition and false role for the drunk, and sends them to the
 * service. The picks are replaced as a whole, and the limits, the missing groups and the drunk's
 * presence are computed from them and from the board. Taps, draws and edition changes end in a new
 * set of picks, with a notice if a group was cut back. The caller runs begin once the board has
 * its roles; until then the choice is empty.
 */
import { computed, shallowRef } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import { busy } from '@/components/kit/dialogs'
import { toast } from '@/components/kit/toast'
import { DRUNK, isDemon } from '@/rooms/town/camps'
import { useBoard } from '@/store/board'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { refreshProfile } from '@/store/my_public'
import type { Role } from '../../../../protocol/endpoints/myCommon'
import { type Change, drawn, fitted, idsOf, limitsOf, noPicks, type Picks, titles, toggled, unfinished } from './roleSet'

/**
 * Stands for no false role, both on the page and in what is sent.
 */
const NOBODY = -1

const cutNotice = (title: string) => `${title}数量限制变更，${title}数量超出，已删除多选的${title}`

/** The storyteller's choice of edition and roles, until the service has dealt them. */
export function useRoleSet() {
  const store = useMyGame()
  const board = useBoard()

  const selData = shallowRef(noPicks)
  const editionId = shallowRef(0)
  /** Whom the drunk believes to be. */
  const drunkardRoleId = shallowRef(NOBODY)

  // Without a status, or with a player number of 0, the table counts as one for 8. In the party
  // room a full group refuses further picks.
  const table = computed(() => ({ players: store.status?.zroom.num || 8, roles: board.board_role_list, strict: useGameDvn().isFree }))
  const limits = computed(() => limitsOf(selData.value, table.value))
  const missing = computed(() => unfinished(selData.value, table.value))
  const picked = computed(() => new Set(idsOf(selData.value)))
  // The drunk is found by name among the board's roles; ids are made numbers because the picks
  // hold numbers.
  const hasDrunk = computed(() => board.board_role_list.some(({ id, name }) => name === DRUNK && picked.value.has(Number(id))))

  /** What is chosen from the start: in the party room the only demon of an edition. */
  function firstPicks(): Picks {
    // With two demons, or none, the storyteller starts from an empty set.
    const [demon, ...others] = board.board_role_list.filter(isDemon)
    return useGameDvn().isFree && demon && !others.length ? { ...noPicks, 4: [Number(demon.id)] } : noPicks
  }

  function begin() {
    selData.value = firstPicks()
    editionId.value = Number(board.current_board_id)
    drunkardRoleId.value = NOBODY
  }

  function take({ picks, cut }: Change) {
    selData.value = picks
    if (cut.length) toast(cut.map((group) => cutNotice(titles[group])).join('；'), 3000)
  }
  function selItem(role: Role) {
    // Text in place of a change is the reason for a refusal, and the picks stay as they were.
    const change = toggled(selData.value, role, table.value)
    if (typeof change === 'string') toast(change)
    else take(change)
  }

  async function randomRoleSet() {
    const reply = await granted(API.game.dravelRoleRandom({ zId: store.roomId, nums: table.value.players }), '随机配置失败', '随机配置失败')
    // A draw may hold more than the counts allow, so it is cut back like a tapped set. Groups left
    // short show up in missing.
    if (reply) take(fitted(drawn(reply.roleConfig ?? [], table.value), table.value))
  }

  /** Makes it the room's edition and brings its roles here. A refusal gives back what was chosen before. */
  async function turnTo(id: number) {
    // Keeping the reference is enough, since picks are replaced and not altered in place.
    const before: [number, Picks] = [editionId.value, selData.value]
    editionId.value = id
    selData.value = noPicks
    if (!(await granted(board.change_edition({ edition_id: id, roomId: store.roomId }), '设置剧本失败', '切换剧本失败'))) {
      ;[editionId.value, selData.value] = before
      return
    }
    // The edition has changed by now, so a failed role list takes nothing back: the new edition
    // stays, with no picks.
    const failure = '获取角色列表失败'
    // The next status brings them once more.
    if (await granted(board.fetch_role_list({ edition_id: id }), failure, failure)) selData.value = firstPicks()
  }
  // Choosing the current edition asks nothing and keeps the picks.
  const changeEdition = (id: number) => (id === editionId.value ? undefined : busy('切换中...', turnTo(id)))

  /** Answers whether the roles were dealt. */
  async function submitRoomData() {
    // A false role chosen earlier outlives the drunk's removal from the set, so it is sent only
    // while the drunk is picked; otherwise -1 goes out.
    const roles = { roleConfig: JSON.stringify(idsOf(selData.value)), drunkardShowRoleId: hasDrunk.value ? drunkardRoleId.value : NOBODY }
    if (!(await granted(API.myCommon.changedravelrealroomrole({ zId: store.roomId, ...roles }), '提交失败', '提交失败'))) return false
    await refreshProfile()
    return true
  }

  return {
    selData,
    editionId,
    drunkardRoleId,
    table,
    limits,
    missing,
    picked,
    hasDrunk,
    begin,
    selItem,
    randomRoleSet,
    changeEdition,
    submitRoomData,
  }
}
