/*
 * Runs the storyteller's choice of roles against real stores, with the service's answers replaced
 * by fixed replies. Each test starts from six players, edition 1 and an edition with a single
 * demon. The tests follow the choice from its first picks through a refused edition to a set that
 * is drawn, completed and dealt.
 */
import '../../../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import * as API from '@/api'
import { shownToast } from '@/components/kit/toast'
import { sampleStatus } from '../../../../tests/unit/sample'
import { useBoard } from '@/store/board'
import { useMyGame } from '@/store/my_game'
import { useMyPublic } from '@/store/my_public'
import type { Role } from '../../../../protocol/endpoints/myCommon'
import { useRoleSet } from './useRoleSet'

vi.mock('@/rooms/session/page', () => ({ openRoomPage: vi.fn(), closeRoomPage: vi.fn() }))

/**
 * An errno of 200 counts as granted; the tests use 500 for a refusal.
 */
const reply = (errno = 200, usermsg = '') => ({ error: { errno, errmsg: '', usermsg } })
const role = (id: number, name: string, group: number) => ({ id, name, group }) as Role
const townsfolk = [10, 11, 12, 13, 14].map((id) => role(id, `镇民${id}`, 1))

let set: ReturnType<typeof useRoleSet>
beforeEach(() => {
  vi.restoreAllMocks()
  setActivePinia(createPinia())
  useMyGame().$patch({ roomId: 7 })
  useMyGame().applyStatus(sampleStatus({ zroom: { num: 6 } }))
  vi.spyOn(useMyPublic(), 'updateUserInfo').mockResolvedValue()
  useBoard().$patch({
    current_board_id: 1,
    board_role_list: [...townsfolk, role(6, '酒鬼', 2), role(3, '投毒者', 3), role(1, '小恶魔', 4)],
  })
  // The stores are filled first, because begin copies the edition and the first picks from the
  // board.
  set = useRoleSet()
  set.begin()
})

it('among friends the only demon is there from the start', () => {
  expect(set.selData.value[4]).toEqual([])
  // This game name makes the room a party room. The first picks are worked out in begin, so it has
  // to run again.
  useMyGame().$patch({ gameName: 'game_leisure' })
  set.begin()
  expect(set.selData.value).toMatchObject({ 1: [], 4: [1] })
})

it('a refused edition gives back what was chosen before', async () => {
  vi.spyOn(API.myCommon, 'setedition').mockResolvedValue(reply(500, '游戏中无法更换剧本'))
  // Gives the refusal something to restore: turning to edition 2 empties the picks before the
  // service answers.
  set.selItem(townsfolk[0]!)
  await set.changeEdition(2)
  expect([set.editionId.value, set.selData.value[1], shownToast.value?.text]).toEqual([1, [10], '游戏中无法更换剧本'])
})

it('a drawn set is dealt with the drunk’s false role, and a refusal keeps it', async () => {
  // Six players need 3, 1, 1, 1, which these six ids fill exactly, so nothing is missing.
  vi.spyOn(API.game, 'dravelRoleRandom').mockResolvedValue({ ...reply(), roleConfig: [1, 3, 6, 10, 11, 12] })
  const deal = vi.spyOn(API.myCommon, 'changedravelrealroomrole').mockResolvedValueOnce(reply(500)).mockResolvedValue(reply())
  await set.randomRoleSet()
  // The false role is a townsfolk outside the drawn set.
  set.drunkardRoleId.value = 14
  expect([set.missing.value, set.hasDrunk.value]).toEqual([[], true])
  // The entries run from left to right: a refused deal, the notice it left, then a second try with
  // the same set.
  expect([await set.submitRoomData(), shownToast.value?.text, await set.submitRoomData()]).toEqual([false, '提交失败', true])
  // The ids are sent as JSON text in group order, not in the order they were drawn.
  expect(deal).toHaveBeenLastCalledWith({ zId: 7, roleConfig: '[10,11,12,6,3,1]', drunkardShowRoleId: 14 })
})
