/*
 * Runs the board store against spied API calls and checks what ends up in its state: loading once,
 * retrying, dropping late replies, reading for the asker alone. Every test gets a fresh pinia and
 * fresh spies, while the store's module-level markers for loading and guide live on between tests.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import * as API from '@/api'
import type { Edition, Role, RoleTable } from '../../protocol/endpoints/myCommon'
import { useBoard } from './board'

const answer = <T>(data: T) => ({ code: 200, message: '', data })
const role = (id: number, group: number) => ({ id, group, name: `角色${id}` }) as Role
const edition = (id: number) => ({ id, name: `剧本${id}` }) as Edition

/**
 * Ids derive from the edition, so they show whose reply was kept: edition 3 yields 30, 31 and 99.
 * Role 99 is in group 5, above the limit of 4, and is dropped from the room's list.
 */
const setUp = () => ({
  roles: vi
    .spyOn(API.myCommon, 'getRoleList')
    .mockImplementation(async ({ edition_id }) => answer([role(edition_id * 10, 4), role(edition_id * 10 + 1, 1), role(99, 5)])),
  record: vi.spyOn(API.myCommon, 'get_edition_by_id').mockImplementation(async ({ edition_id }) => answer([edition(edition_id)])),
})
let api: ReturnType<typeof setUp>
let board: ReturnType<typeof useBoard>

beforeEach(() => {
  // Restoring has to come before setUp, or it would undo the new spies.
  vi.restoreAllMocks()
  setActivePinia(createPinia())
  board = useBoard()
  api = setUp()
})

it('loads an edition once, with the roles that are dealt, in the order of their groups', async () => {
  await board.set_current_board_id('3')
  // Text and number both become the key 3/0, so this call returns without a request.
  await board.set_current_board_id(3)
  expect(api.roles).toHaveBeenCalledTimes(1)
  expect(board.board_info?.name).toBe('剧本3')
  expect(board.roles_by_group.map(({ name, roles }) => [name, roles.map(({ id }) => id)])).toEqual([
    ['镇民', [31]],
    ['恶魔', [30]],
  ])
})

it('asks again after a failure, with the next status', async () => {
  // Only the record fails, yet the roles are discarded with it, because both requests are awaited
  // together.
  api.record.mockRejectedValueOnce(new Error('offline'))
  await board.set_current_board_id(4)
  expect([board.current_board_id, board.board_role_list, board.board_info]).toEqual([4, [], undefined])
  await board.set_current_board_id(4)
  expect(board.board_info?.id).toBe(4)
  expect(board.board_role_list).toHaveLength(2)
})

it('drops what arrives late for an edition that the room has left', async () => {
  let late!: (reply: Awaited<ReturnType<typeof API.myCommon.getRoleList>>) => void
  api.roles.mockReturnValueOnce(new Promise((done) => (late = done)))
  const first = board.set_current_board_id(5)
  await board.set_current_board_id(6)
  // Edition 6 has finished by now, so the marker no longer reads 5/0 and this reply is ignored.
  late(answer([role(50, 1)]))
  await first
  expect([board.board_info?.id, board.board_role_list.map(({ id }) => id)]).toEqual([6, [60, 61]])
})

it('lends an edition to read without turning the page of the room', async () => {
  await board.set_current_board_id(7)
  const { data } = await board.fetch_role_list({ edition_id: 8, if_change: false })
  // The raw reply still holds role 99; filtering happens only when the store keeps the list.
  expect(data).toHaveLength(3)
  expect(board.board_role_list[0]?.id).toBe(70)
})

it('knows the roles on trial as an edition of its own', async () => {
  const tried = vi.spyOn(API.myCommon, 'get_test_role_list').mockResolvedValue(answer([role(13341, 2)]))
  await board.set_current_board_id('10000')
  // The record of the trials is built into the store, hence no request for it.
  expect([tried.mock.calls.length, api.roles.mock.calls.length, api.record.mock.calls.length]).toEqual([1, 0, 0])
  expect([board.board_info?.name, board.board_role_list[0]?.id]).toEqual(['试验性角色', 13341])
})

const table = (id: number) => ({
  error: { errno: 200, errmsg: '', usermsg: '' },
  tableRoleConfig: [
    { roleId: id, roleTypeId: 1 },
    { roleId: 98, roleTypeId: 6 },
  ] as RoleTable['tableRoleConfig'],
})
it('shows the guide that was asked for last', async () => {
  let late!: (reply: ReturnType<typeof table>) => void
  vi.spyOn(API.myCommon, 'getRoleinfo')
    .mockReturnValueOnce(new Promise((done) => (late = done)))
    .mockResolvedValueOnce(table(2))
  const first = board.set_board_strategy(1)
  await board.set_board_strategy(2)
  // The guide wanted is now 2, so the reply for 1 is dropped.
  late(table(1))
  await first
  expect(board.board_strategy.tableRoleConfig?.map(({ roleId }) => roleId)).toEqual([2])
})
