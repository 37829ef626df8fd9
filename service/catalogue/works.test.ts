/*
 * Follows players' roles and editions from being sent in, through review, to being found, liked,
 * played, changed and deleted. Steps go mostly through the endpoints as a phone would call them,
 * with read for an answer and ask for the message that comes back. Setting settings.reviewKey
 * makes players' new works wait for a verdict, so tests set it just before making such a work and
 * clear it again. The tests share one database, so works of earlier tests are still there, and
 * lists are searched by particular words or narrowed to known ids.
 */
import { afterAll, describe, expect, it, vi } from 'vitest'
import { chat } from '../../protocol/endpoints/chat'
import { myCommon, type RoleDraft } from '../../protocol/endpoints/myCommon'
import { notification } from '../../protocol/endpoints/notification'
import { createAccount, forgetAccount } from '../accounts/account'
import { follow } from '../accounts/follows'
import { db, run } from '../database'
import { Player, server, sitDown } from '../../tests/unit/table'
import { draw } from '../games/town/counts'
import { createServer } from '../http/server'
import { settings } from '../settings'
import { nights } from './official'
import { readRole, saveRole } from './ownRoles'
import { roleOf } from './roles'
import { editionsWith } from './editions'
import { decide } from './review'
import { judgeWork } from './works'

afterAll(() => server.close())

const pages = { page: 1, page_size: 20 }
const player = () => new Player({ gId: 0 })
/**
 * A valid role to vary. The line break and the tag in the ability must come back as typed, and the
 * doubled comma in the marks must not make an empty one.
 */
const draft: Partial<RoleDraft> = {
  name: '灯塔守',
  group: 1,
  ability_s: '每晚得知\n有没有<b>船</b>靠岸',
  first_night_seq: 0,
  other_night_seq: 1,
  is_open: 1,
  tag: '靠岸,,起雾',
}

/**
 * Fields in given win over the draft, so a test names just what differs.
 */
const makeRole = async (author: Player, given: object = {}) => (await author.read(myCommon.addRole, { ...draft, ...given })).id
/** A picture of the player's own, as if it had been uploaded. */
function pictureOf({ account }: Player) {
  // Two pictures of one player in the same millisecond share a key, which the insert then ignores.
  const key = `${Date.now()}_${account.korvaneId}.jpg`
  run('insert or ignore into uploads (key, uId, at, shown) values (?, ?, 0, 0)', key, account.uId)
  return `/uploads/${key}`
}
/** Enough for the smallest table. */
const cast = [1, 3, 13, 14, 15]
/**
 * Makes an edition for exactly five that is valid as it stands; given overrides single fields.
 */
const editionOf = (author: Player, roles: number[], given: object = {}) => ({
  name: '雾港',
  image: pictureOf(author),
  story: '',
  role_string: String(roles),
  first_night_action_order: '',
  other_night_action_order: '',
  min_player: 5,
  max_player: 5,
  ...given,
})
const found = async (viewer: Player, keywords: string) =>
  (await viewer.read(myCommon.get_creativity_edition_list, { ...pages, keywords, is_hot: 0, is_new: 1 })).rows

describe('a role that a player made', () => {
  it('says what was typed, as plain text, and belongs to its author', async () => {
    const [author, fan] = [player(), player()]
    const id = await makeRole(author)
    const [role] = await author.read(myCommon.getRoleList, { edition_id: 10_001 })
    expect(role).toMatchObject({
      id,
      name: '灯塔守',
      ability_l: '每晚得知\n有没有<b>船</b>靠岸',
      first_night_seq: '0',
      other_night_seq: '1',
      role_type: 2,
    })
    // Two marks, as the empty piece between the commas is dropped.
    expect((await fan.read(myCommon.get_offical_role_detail, { id })).related_status.map(({ name }) => name)).toEqual(['靠岸', '起雾'])
    // The words stand in the ability the other way round, so this also shows that their order
    // doesn't matter.
    expect((await fan.read(myCommon.get_creativity_role_list, { ...pages, keywords: '靠岸 船' })).rows.map((found) => found.id)).toEqual([
      id,
    ])
    // The refusal alone would not prove that the role is still there, so the author's list is read
    // again below.
    expect(await fan.ask(myCommon.delete_role, { id })).toBe('只能删除自己的角色')
    expect(await fan.read(myCommon.getRoleList, { edition_id: 10_001 })).toEqual([])
    expect((await author.read(myCommon.getRoleList, { edition_id: 10_001 })).length).toBe(1)
  })

  // Each case spoils one field of a valid draft, so no other check can be the one that answers.
  // The long texts are one character over: 6 for a name of 5, 201 for a part of 200, 13 for a mark
  // of 12.
  it.each([
    [{ name: ' ' }, '请输入角色名称'],
    [{ name: '一二三四五六' }, '角色名称最多5个字'],
    [{ name: '厨师' }, '已经有官方角色叫厨师了，请换一个名字'],
    [{ group: 5 }, '请选择角色分类'],
    [{ ability_s: '' }, '请输入角色能力'],
    [{ ability_s: '长'.repeat(201) }, '每段最多200个字'],
    [{ image: 'https://tracker.example/me.jpg' }, '请重新上传角色示意图'],
    [{ tag: '一二三四五六七八九十一二三' }, '标记最多12个字'],
  ])('is refused with %o', async (given, reason) => {
    expect(await player().ask(myCommon.addRole, { ...draft, ...given })).toBe(reason)
  })

  it('stays out of sight while it is private or in review, and out of others’ editions', async () => {
    const [author, fan] = [player(), player()]
    // Made before the key is set and private, so it is hidden by its author's choice; the next
    // role is open and hidden because it waits.
    const hidden = await makeRole(author, { name: '暗礁', is_open: 0 })
    settings.reviewKey = 'key'
    const waiting = await makeRole(author, { name: '浮标', tag: '红灯', all_tag: '潮水', st_first_night: '今晚谁来敲钟' })
    // The author may use a private role in an edition of their own. That edition now waits too,
    // which is what brings 暗礁 to the review page.
    await author.read(myCommon.addEdition, editionOf(author, [...cast, hidden]))
    const names = (await fan.read(myCommon.get_creativity_role_list, pages)).rows.map(({ name }) => name)
    expect(names).not.toContain('暗礁')
    expect(names).not.toContain('浮标')
    expect(await fan.ask(myCommon.get_offical_role_detail, { id: hidden })).toBe('没有找到这个角色')
    // To somebody else, a role that waits is as good as absent.
    expect(await fan.ask(myCommon.addEdition, editionOf(fan, [...cast, waiting]))).toBe('有的角色不存在')

    // Created while the key is set. The desk goes on answering to it after the setting is cleared
    // below.
    const desk = await createServer({ live: false })
    const look = async (key: string, payload?: string) =>
      (
        await desk.inject({
          method: payload ? 'POST' : 'GET',
          url: `/review?key=${key}`,
          headers: { 'content-type': 'application/x-www-form-urlencoded' },
          payload,
        })
      ).body
    settings.reviewKey = undefined
    // Whatever others will read stands there, also of a private role that an edition brings along.
    for (const text of ['浮标', '红灯', '潮水', '今晚谁来敲钟', '角色：暗礁'])
      expect([await look('wrong'), await look('key')].map((page) => page.includes(text))).toEqual([false, true])
    // A verdict sent with the wrong key must change nothing, so the role is still missing for the
    // fan afterwards.
    await look('wrong', `kind=work&id=${waiting}&version=1&pass=1`)
    expect(await fan.ask(myCommon.get_offical_role_detail, { id: waiting })).toBe('没有找到这个角色')
    // The same form with the right key takes the role off the desk and opens it to others.
    expect(await look('key', `kind=work&id=${waiting}&version=1&pass=1`)).not.toContain('浮标')
    expect((await fan.read(myCommon.get_offical_role_detail, { id: waiting })).name).toBe('浮标')
  })
})

const mine = async (viewer: Player, mine: 'own' | 'followed') =>
  (await viewer.read(myCommon.get_creativity_role_list, { ...pages, mine })).rows.map(({ id }) => id)

// Type 2 means a role in these calls, and type 1 an edition. The author's list has the newest
// first and includes the private role; following puts a role into the follower's list and not into
// the author's.
it('followed works, and own ones that nobody else sees, have lists of their own', async () => {
  const [author, fan] = [player(), player()]
  const open = await makeRole(author)
  const hidden = await makeRole(author, { is_open: 0 })
  await fan.read(myCommon.update_follow_creativity, { id: open, type: 2, contro_type: 1 })
  expect([await mine(author, 'own'), await mine(fan, 'own')]).toEqual([[hidden, open], []])
  expect([await mine(author, 'followed'), await mine(fan, 'followed')]).toEqual([[], [open]])
})

it('whoever follows its author hears of a new work, until it is gone', async () => {
  const [author, fan] = [player(), player()]
  follow(fan.account.uId, author.account.uId)
  const about = async () =>
    (await fan.read(notification.getAllRedDot, {})).filter(({ type }) => type === 12).map(({ relation_ids }) => relation_ids)
  // A private work is not announced, so just the id of the open one is expected.
  await makeRole(author, { is_open: 0 })
  const id = await makeRole(author)
  expect(await about()).toEqual([String(id)])
  await author.read(myCommon.delete_role, { id })
  settings.reviewKey = 'key'
  // The deleted role no longer counts and this one still waits, so there is nothing to hear of
  // until the verdict.
  const waiting = await makeRole(author)
  settings.reviewKey = undefined
  expect(await about()).toEqual([])
  // Announced on acceptance, not on the day it was made.
  judgeWork(waiting, 1, true)
  expect(await about()).toEqual([String(waiting)])
})

it.each([
  [true, '通过了审核'],
  [false, '没有通过审核'],
])('its author hears what became of a work that waited (%s)', async (isGood, verdict) => {
  const author = player()
  settings.reviewKey = 'key'
  const id = await makeRole(author)
  settings.reviewKey = undefined
  // The second call stands for a repeated tap. By then the work no longer waits, so there is one
  // letter with one unread message, not two.
  for (let taps = 0; taps < 2; taps++) decide(id, 1, isGood)
  const [letter, ...others] = await author.read(chat.serveGetTalkList, {})
  expect([letter!.msg_text.includes(verdict), letter!.unread_num, others]).toEqual([true, 1, []])
})

it('a work waits on when its author could not be told', async () => {
  const author = player()
  settings.reviewKey = 'key'
  const id = await makeRole(author)
  settings.reviewKey = undefined
  // Makes sending the letter fail in the middle of decide. Verdict and letter are written
  // together, so the failure has to undo the verdict as well.
  db.exec("create temp trigger breaks before insert on messages begin select raise(abort, 'The disk is full'); end")
  expect(() => decide(id, 1, true)).toThrow('full')
  // Has to go before the next verdict, and before other tests send messages.
  db.exec('drop trigger breaks')
  // Works because the work still waits. A verdict that had outlived the failure would leave no
  // letter here.
  decide(id, 1, true)
  expect(await author.read(chat.serveGetTalkList, {})).toHaveLength(1)
})

describe('an edition that a player made', () => {
  it('is found by a word of an ability, and liked once by each', async () => {
    const [author, fan] = [player(), player()]
    const role = await makeRole(author, { name: '潮汐', ability_s: '退潮时得知沉船的位置' })
    // 沉船 stands in the ability of the role alone, not in the edition's name or story, so finding
    // it shows that the search reads abilities. With an empty story the description lists the role
    // names.
    await author.read(myCommon.addEdition, editionOf(author, [1, 3, 13, 14, role], nights([1, 3])))
    const [edition] = await found(fan, '沉船')
    expect(edition).toMatchObject({ name: '雾港', desc: '小恶魔、投毒者、厨师、共情者、潮汐', is_like: 0, like_num: 0 })
    const about = { id: edition!.id, type: 1, contro_type: 1 }
    // Liking twice leaves the count at 1.
    for (let time = 0; time < 2; time++) await fan.read(myCommon.update_fav_creativity, about)
    expect((await found(fan, '沉船'))[0]).toMatchObject({ is_like: 1, like_num: 1 })
    expect(await found(fan, '没有这样的词')).toEqual([])
  })

  // Again one thing is wrong at a time. 37 roles are one over the limit, and a role named twice is
  // refused like an unknown one. Without role 1 there is no demon. With max_player 7 the cast is
  // enough for five but short of townsfolk for seven, so the largest table counts too.
  it.each([
    [{ role_string: String(Array.from({ length: 37 }, (_, at) => at + 1)) }, '最多配置36个角色'],
    [{ role_string: '1,1,3' }, '有的角色不存在'],
    [{ min_player: 5.5 }, '请设置人数范围'],
    [{ max_player: 13 }, '请设置人数范围'],
    [{ role_string: '3,13,14,15' }, '5人局还缺恶魔'],
    [{ max_player: 7 }, '7人局还缺镇民'],
    [{ image: '/uploads/1_foreign.jpg' }, '请上传剧本图标'],
  ])('is refused with %o', async (given, reason) => {
    const author = player()
    expect(await author.ask(myCommon.addEdition, editionOf(author, cast, given))).toBe(reason)
  })

  // Three people look: the author, a player at the author's table, and a stranger.
  it('is seen before it was accepted by its author alone, and where it is played', async () => {
    const { teller, players, room } = await sitDown(5)
    settings.reviewKey = 'key'
    await teller.read(myCommon.addEdition, editionOf(teller, cast))
    settings.reviewKey = undefined
    const { id } = (await teller.read(myCommon.get_customer_edition_list, pages)).rows[0]!
    const sees = async (viewer: Player) => (await viewer.read(myCommon.get_edition_by_id, { edition_id: id })).length
    expect([await sees(teller), await sees(players[0]!)]).toEqual([1, 0])
    // What a player can't see can't be followed either, and the answer is the same as for an
    // edition that doesn't exist.
    expect(await players[0]!.ask(myCommon.update_follow_creativity, { id, type: 1, contro_type: 1 })).toBe('没有找到这个剧本')
    // Choosing it for the room opens it to those who sit there. The stranger still gets nothing.
    expect(await teller.ask(myCommon.setedition, { zId: room.zId, edition_id: id })).toBe('')
    expect([await sees(players[0]!), await sees(player())]).toEqual([1, 0])
  })

  it('is there once, however often a phone sends it', async () => {
    const author = player()
    // Built once, so that both sends carry the same picture and are equal in every field.
    const edition = editionOf(author, cast)
    for (let time = 0; time < 2; time++) expect(await author.ask(myCommon.addEdition, edition)).toBe('剧本已保存')
    expect((await author.read(myCommon.get_customer_edition_list, pages)).total).toBe(1)
  })

  it('changes for its author, and not for a room that began with it', async () => {
    const { teller, players, room } = await sitDown(5)
    const own = await makeRole(teller, { name: '船长' })
    await teller.read(myCommon.addEdition, editionOf(teller, [1, 3, 13, 14, own]))
    // Noted before the change, to compare with what the room holds afterwards.
    const { id, version } = (await teller.read(myCommon.get_customer_edition_list, pages)).rows[0]!
    expect(await teller.ask(myCommon.setedition, { zId: room.zId, edition_id: id })).toBe('')

    // Changes the name and swaps the player's role out, and then the role itself is deleted. The
    // room must notice neither.
    await teller.read(myCommon.borad_edition, { id, ...editionOf(teller, cast, { name: '新雾港' }) })
    await teller.read(myCommon.delete_role, { id: own })
    const { editionId, editionVersion } = (await players[0]!.look()).zroom
    expect([editionId, editionVersion]).toEqual([id, version])
    // With the number that the room holds, the edition and its roles read as they were, the
    // deleted 船长 included.
    const played = { edition_id: id, version: editionVersion }
    expect((await players[0]!.read(myCommon.get_edition_by_id, played))[0]!.name).toBe('雾港')
    expect((await players[0]!.read(myCommon.getRoleList, played)).map(({ name }) => name)).toEqual([
      '小恶魔',
      '投毒者',
      '厨师',
      '共情者',
      '船长',
    ])
    // Without that number the same id gives the newest state.
    expect((await players[0]!.read(myCommon.get_edition_by_id, { edition_id: id }))[0]!.name).toBe('新雾港')
    // The teller can still deal the deleted role, since the game in this room began with it.
    const says = await teller.ask(myCommon.changedravelrealroomrole, {
      zId: room.zId,
      roleConfig: JSON.stringify([1, 3, 13, 14, own]),
      drunkardShowRoleId: -1,
    })
    expect(says).toBe('')
  })
})

it('the workshop opens with editions that can be played', async () => {
  const reader = player()
  // Leaves out editions whose author is called 玩家, so that the works of other tests don't count.
  const editions = (
    await reader.read(myCommon.get_creativity_edition_list, { ...pages, keywords: '晚', is_hot: 1, is_new: 0 })
  ).rows.filter(({ bind_user_info }) => bind_user_info!.nickname !== '玩家')
  expect(editions.length).toBeGreaterThan(2)
  for (const { min_player, max_player, role_string } of editions) {
    const roles = role_string.split(',').map((id) => roleOf(Number(id))!)
    // Draws once for every table size the edition promises; too few roles for any of them would
    // give a shorter list.
    for (let players = min_player; players <= max_player; players++) expect(draw(players, roles, Math.random)).toHaveLength(players)
  }
})

/**
 * A contro_type of 1 gives the like and 2 takes it back.
 */
const like = (who: Player, id: number, contro_type: 1 | 2 = 1) => who.read(myCommon.update_fav_creativity, { id, type: 2, contro_type })

it('counts likes as they come and go, and an account takes its own along', async () => {
  const [author, fan, leaver] = [player(), player(), player()]
  const [first, second] = [await makeRole(author, { name: '潮汐' }), await makeRole(author, { name: '浪花' })]
  // The word is in the ability of both roles, but also in those of other tests, hence the filter
  // by id.
  const hottest = async () =>
    (await fan.read(myCommon.get_creativity_role_list, { ...pages, is_hot: 1, keywords: '有没有' })).rows
      .filter(({ id }) => id === first || id === second)
      .map(({ id, like_num }) => [id, like_num])
  // The leaver likes twice and counts once, so the first has 2 likes: one from the fan and one
  // from the leaver.
  for (const who of [fan, leaver, leaver]) await like(who, first)
  await like(author, second)
  expect(await hottest()).toEqual([
    [first, 2],
    [second, 1],
  ])
  // The fan's like goes here and the leaver's with the account, so the first falls from 2 to 0 and
  // the second leads with 1.
  await like(fan, first, 2)
  forgetAccount(leaver.account)
  expect(await hottest()).toEqual([
    [second, 1],
    [first, 0],
  ])
})

it('offers each popular name to search for once', async () => {
  for (const author of [player(), player()]) await makeRole(author, { name: '双胞胎' })
  // Lifts both roles of that name to the top, where the name would show up twice if it were not
  // joined into one. The list must still be full with ten.
  run("update works set likes = 99 where name = '双胞胎'")
  const words = (await player().read(myCommon.get_hot_key_words, { type: 4 })).map(({ search_keywords }) => search_keywords)
  expect(words).toEqual([...new Set(words)])
  expect(words).toHaveLength(10)
})

it('shows the works of the house although those of players wait for somebody to accept them', async () => {
  settings.reviewKey = 'key'
  const robot = createAccount({ robot: 1, nickName: '店家' })
  // Made while the key is set, yet open at once, because its author is a robot account. readRole
  // is called directly here, so group is given as text.
  const role = saveRole(robot.uId, readRole({ name: '掌柜', group: '1', ability_s: '每晚算账' }, robot.uId))
  settings.reviewKey = undefined
  expect((await player().read(myCommon.get_offical_role_detail, { id: role })).name).toBe('掌柜')
})

it('a work that can’t be read is missing alone', async () => {
  const author = player()
  const role = await makeRole(author, { name: '修船匠' })
  for (const name of ['破船一', '破船二']) await author.read(myCommon.addEdition, editionOf(author, [1, 3, 13, 14, role], { name }))
  // Keeps the expected complaints out of the output and records that they were made.
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  // Cuts the stored JSON after 20 characters, so that it no longer parses. The other edition must
  // still be found, both by search and through the role they share.
  run("update works set draft = substr(draft, 1, 20) where name = '破船一'")
  expect((await found(author, '破船')).map(({ name }) => name)).toEqual(['破船二'])
  expect(editionsWith(role).map(({ name }) => name)).toEqual(['破船二'])
  // Now the role itself is cut. The author's list has to come without it instead of failing as a
  // whole.
  run('update works set draft = substr(draft, 1, 20) where id = ?', role)
  expect((await author.read(myCommon.getRoleList, { edition_id: 10_001 })).map(({ name }) => name)).not.toContain('修船匠')
  expect(told).toHaveBeenCalled()
  told.mockRestore()
})
