/*
 * Plays the catalogue through its endpoints as simulated players would: reading the book of roles,
 * uploading and sharing an edition, and choosing one for a room. The tests about the book compare
 * its parts with each other, so that texts, pictures, examples and waking orders can't drift
 * apart. Those about editions and rooms are stories whose steps depend on the ones before, such as
 * upload, follow, delete, or choose, draw, deal. One server serves them all and is closed at the
 * end.
 */
import { afterAll, describe, expect, it, vi } from 'vitest'
import { existsSync } from 'node:fs'
import { game } from '../../protocol/endpoints/game'
import { myCommon } from '../../protocol/endpoints/myCommon'
import { Player, server, sitDown } from '../../tests/unit/table'
import * as socket from '../socket'
import { filesFolder } from '../system/files'
import { draftFromFile } from './drafts'
import { official } from './official'
import { fabledRoles, roles, trialRoles } from './roles'

afterAll(() => server.close())

const reader = new Player({ gId: 0 })
const pages = { page: 1, page_size: 20 }

const found = async (keywords: string) =>
  (await reader.read(myCommon.get_offical_role_list, { ...pages, keywords })).rows.map(({ name }) => name)

describe('the book of roles', () => {
  it('has a text and a picture for each', () => {
    for (const { id, name, brief, skill, flavour, running } of [...roles, ...trialRoles, ...fabledRoles]) {
      expect([name, brief, skill, flavour, running].every(Boolean)).toBe(true)
      for (const folder of ['card', 'emblem']) expect(existsSync(`${filesFolder}/${folder}/${id}.svg`)).toBe(true)
    }
    expect(roles).toHaveLength(22)
  })

  it('names in its examples only roles that it knows', async () => {
    for (const { id, examples } of [...roles, ...trialRoles]) {
      const { example } = await reader.read(myCommon.get_offical_role_detail, { id })
      // Examples mark a role as [[name]]. Sets on both sides ignore order and repeats, so a marked
      // name that the book can't resolve is missing from `related` and fails here.
      const named = new Set(examples.flatMap((text) => [...text.matchAll(/\[\[(.+?)\]\]/g)].map(([, name]) => name)))
      expect(new Set(example.flatMap(({ related }) => related.map(({ name }) => name)))).toEqual(named)
    }
  })

  it('finds a role by any word about it, whoever is called so first', async () => {
    expect((await found('恶魔'))[0]).toBe('小恶魔')
    expect((await found('中毒'))[0]).toBe('投毒者')
    expect(await found('水晶球')).toEqual(['占卜师'])
    expect(await found('外来者  主人')).toEqual(['管家'])
  })

  it('tells who wakes when in each edition, without gaps', async () => {
    for (const { id } of official) {
      const { tableRoleConfig } = await reader.call(myCommon.getRoleinfo, { type: id })
      for (const night of ['actionOrder1', 'actionOrder2'] as const) {
        // An order of 0 stands for no turn that night and is dropped. What remains must be exactly
        // 1, 2, 3 and so on, so a gap fails, and so do two roles with one number.
        const turns = tableRoleConfig!
          .map((role) => Number(role[night]))
          .filter(Boolean)
          .sort((a, b) => a - b)
        expect(turns).toEqual(turns.map((_, at) => at + 1))
      }
    }
  })

  it('has one order of waking for roles of any edition', async () => {
    const turns = new Map<string, string>()
    for (const { id } of official) {
      for (const { name, first_night_seq, other_night_seq } of await reader.read(myCommon.getRoleList, { edition_id: id })) {
        const turn = `${first_night_seq} ${other_night_seq}`
        // The first time a role turns up it is compared with itself and passes; in each later
        // edition it must repeat the pair of turns stored then.
        expect(turns.get(name) ?? turn).toBe(turn)
        turns.set(name, turn)
      }
    }
  })

  it('explains an edition, and the first one to whoever asks for none', async () => {
    // No edition can be opened under 0, so the guide falls back to the first official one, with
    // its 22 roles.
    const { tableConfig, tableRoleConfig } = await reader.call(myCommon.getRoleinfo, { type: 0 })
    expect(tableRoleConfig).toHaveLength(22)
    expect(tableConfig!.qaData.question.length).toBe(tableConfig!.qaData.answer.length)
  })
})

/**
 * The three lists differ in their types but all have rows with names; the cast lets one helper
 * read any of them.
 */
const names = async (player: Player, list: 'get_customer_edition_list' | 'get_creativity_edition_list' | 'get_follow_edition_list') =>
  (await player.read(myCommon[list] as typeof myCommon.get_customer_edition_list, pages)).rows.map(({ name }) => name)

describe('editions that players make', () => {
  // Names and numbers may be mixed, as each entry is looked up by either. The size is found by
  // counting down from 12 until no group is short, which for these ten roles gives the 8 expected
  // below.
  const script = { name: '我的小镇', roles: ['厨师', '共情者', '士兵', '镇长', '送葬者', '男爵', '小恶魔', 9, 7, 8] }
  it('come from a file, are everybody’s to read and follow, and the author’s alone to change', async () => {
    const [author, fan] = [new Player({ gId: 0 }), new Player({ gId: 0 })]
    const tell = vi.spyOn(socket, 'tell')
    await author.read(myCommon.uploadEditionJson, { edition_json: JSON.stringify(script) })
    expect(tell).toHaveBeenLastCalledWith(author.account.uId, 'uploadPercent', { successCount: 1, totalCount: 1 })
    tell.mockRestore()

    const [edition] = (await author.read(myCommon.get_customer_edition_list, pages)).rows
    const { id } = edition!
    expect(edition).toMatchObject({
      name: '我的小镇',
      edition_type: 2,
      max_player: 8,
      user_id: author.account.korvaneId,
      other_night_action_order: '1,16,14,7',
    })
    // The same edition seen from the other side: it is missing from the fan's own list, but stands
    // first in the workshop that all share.
    expect([await names(fan, 'get_customer_edition_list'), (await names(fan, 'get_creativity_edition_list'))[0]]).toEqual([[], '我的小镇'])
    await fan.read(myCommon.update_follow_creativity, { id, type: 1, contro_type: 1 })
    expect(await names(fan, 'get_follow_edition_list')).toEqual(['我的小镇'])
    // A page far beyond the end is no error: the total still counts the one edition, and the rows
    // are empty.
    expect(await author.read(myCommon.get_customer_edition_list, { page: 1e300, page_size: 20 })).toEqual({ total: 1, rows: [] })

    // The fan's attempt must come first and change nothing, or the author would have nothing left
    // to delete. After the author's own, the edition leaves the workshop and the lists of its
    // followers too.
    expect(await fan.read(myCommon.borad_edit, { id })).toBeUndefined()
    expect(await author.read(myCommon.borad_edit, { id })).toEqual({})
    expect(await names(fan, 'get_creativity_edition_list')).not.toContain('我的小镇')
    expect(await names(fan, 'get_follow_edition_list')).toEqual([])
  })

  // Each file passes the checks before the one it is meant for. A repeated role fails because the
  // set of ids is shorter than the list. The name is checked last, so the file with 11 characters
  // in its name needs roles that can really fill a game of five.
  it.each([
    ['{', 'JSON格式错误'],
    ['7', '文件里没有角色'],
    ['["厨师", "谁也不是"]', '有的角色不存在'],
    ['["厨师", "厨师"]', '有的角色不存在'],
    ['[null]', '有的角色不存在'],
    ['["厨师", "共情者", "士兵", "男爵"]', '5人局还缺外来者、恶魔'],
    ['{"name": "一二三四五六七八九十一", "roles": ["厨师", "共情者", "士兵", "投毒者", "小恶魔"]}', '剧本名称最多10个字'],
  ])('are refused when the file is %s', (text, reason) => {
    expect(() => draftFromFile(text, '')).toThrow(reason)
  })
})

describe('a room’s edition', () => {
  it('is the host’s choice until the roles are dealt, and decides which roles there are', async () => {
    const { teller, players, room } = await sitDown(5)
    const choose = (player: Player, edition_id: number) => player.ask(myCommon.setedition, { zId: room.zId, edition_id })
    expect(await choose(players[0]!, 2)).toBe('只有房主可以更改房间配置')
    expect(await choose(teller, 999)).toBe('没有找到这个剧本')
    // Makes an edition only to delete it: even its author can't choose it for a room afterwards.
    await teller.read(myCommon.uploadEditionJson, { edition_json: JSON.stringify([1, 3, 13, 14, 15]) })
    const { id } = (await teller.read(myCommon.get_customer_edition_list, pages)).rows[0]!
    await teller.read(myCommon.borad_edit, { id })
    expect(await choose(teller, id)).toBe('没有找到这个剧本')
    expect(await choose(teller, 2)).toBe('')
    expect((await players[0]!.look()).zroom.editionId).toBe(2)
    const { roleConfig } = await teller.call(game.dravelRoleRandom, { zId: room.zId, nums: 5 })
    // The second official edition is the one with id 2 that was chosen above, so its roles are the
    // only ones that may be drawn.
    const known = official[1]!.role_string.split(',').map(Number)
    expect(roleConfig!.every((id) => known.includes(id))).toBe(true)
    // Editions already played stand before the official ones in this list, so 2 in front of the
    // first official edition shows that the room's choice was remembered.
    expect((await teller.read(myCommon.get_commonly_edition_list, pages)).rows[0]!.id).toBe(2)

    const deal = (roles: number[]) =>
      teller.ask(myCommon.changedravelrealroomrole, { zId: room.zId, roleConfig: JSON.stringify(roles), drunkardShowRoleId: -1 })
    // These are the roles of the deleted edition, and not all of them belong to edition 2. The
    // refusal leaves the room undealt, so the drawn roles can still be dealt next; only that deal
    // locks the edition.
    expect(await deal([15, 13, 14, 3, 1])).toBe('有的角色不在这个剧本里')
    expect(await deal(roleConfig!)).toBe('')
    expect(await choose(teller, 1)).toBe('游戏中无法更换剧本')
  })
})
