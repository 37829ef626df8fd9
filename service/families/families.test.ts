/*
 * Plays out the life of families through a real server, with simulated phones that call the same
 * endpoints as players do. Each test makes its own people with player, mostly puts them together
 * with founded, and then reads replies, accounts or rows of the database. The clock starts at the
 * same noon for each test and is moved by hand, because waits, weeks, boxes and medals all hang on
 * it. Shortcuts such as addPast, book and changeAccount set up points, money and charm that would
 * take long to earn.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest'
import { family } from '../../protocol/endpoints/family'
import { user } from '../../protocol/endpoints/user'
import { boxRewards, familyLogos, taskList } from '../../protocol/families'
import type { RoomTypeCode } from '../../protocol/rooms'
import { type Account, changeAccount, createAccount, forgetAccount } from '../accounts/account'
import { createPlayer } from '../accounts/newPlayer'
import { row } from '../database'
import { addFeat } from '../feats/feats'
import { countOf } from '../goods/bag'
import { createServer } from '../http/server'
import { differences } from '../money/audit'
import { book } from '../money/ledger'
import '../operations'
import { awardNext } from '../rewards/medals'
import { finishGame } from '../rooms/results'
import { closeRoom, enter, openRoom } from '../rooms/room'
import { settings as service } from '../settings'
import { DAY, dayOf, HOUR } from '../time'
import { Visitor } from '../../tests/unit/visitor'
import { addPast } from './activity'
import { familyOf } from './families'

/**
 * One server and one database serve all tests here, so families and accounts of earlier tests are
 * still there; people must be told apart by the ids each test gets back.
 */
const server = await createServer({ live: false })
afterAll(() => server.close())

/** A Wednesday. */
const noon = Date.parse('2026-03-11T12:00:00+08:00')
// Only Date is faked. Real timers keep running, so calls that wait on the server still finish.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: noon }))
afterEach(() => void vi.useRealTimers())

/**
 * Gives both sides of a person: the account, to look at or change directly, and a signed-in phone,
 * to act as the player would.
 */
function player(nickName: string, more: Partial<Account> = {}) {
  const account = createPlayer({ registered: 1, nickName, ...more })
  return { account, phone: new Visitor(server).signIn(account.uId) }
}
type Player = ReturnType<typeof player>

const texts = {
  family_name: '月光茶馆',
  family_desc: '每晚八点准时开茶局，新手有人带',
  family_short_desc: '',
  family_image: familyLogos[3]!,
}
let purchases = 0
/**
 * A new id means a new purchase. Tests that repeat a lost request keep the id in an object and
 * send that object twice.
 */
const requestId = () => `purchase ${purchases++}`

/** A new family with these people in it. */
async function founded(leader: Player, ...others: Player[]) {
  // The leader pays for founding, so each leader needs coins enough. The others get in at once
  // because a new family is open until an update says otherwise.
  const family_id = (await leader.phone.call(family.create, { ...texts, requestId: requestId() })).family_id!
  for (const { phone } of others) await phone.call(family.join, { family_id })
  return family_id
}
const infoOf = async ({ phone }: Player, family_id: number) => (await phone.call(family.getFamilyinfo, { family_id })).familyInfo!
const applicantsTo = async ({ phone }: Player, family_id: number) =>
  (await phone.call(family.waitexamine, { family_id, page: 1, pageNum: 20 })).applyList!
/**
 * Despite its name, is_examine is stored as open, so 0 here means that applicants have to wait for
 * a decision. 1000 equals the column's default, so the bar for elders stays where it was.
 */
const settings = { is_examine: 0, auto_invite: 0, elder_limit_level: 1000 } as const

/**
 * Runs a whole game without playing it: seats follow the order of people, and the endings are
 * keyed by those same seats. Each person gets a copy of the ending, so a change to one can't reach
 * another.
 */
function play(people: Player[], kind: RoomTypeCode = '0_1', counts = true) {
  const room = openRoom({ kind, size: 5 })!
  people.forEach(({ account }, seat) => (enter(room, account).seat = seat))
  const ending = { role: 1, good: true, won: true, experience: 20 }
  finishGame(room, { result: 2, counts, endings: Object.fromEntries(people.map((_, seat) => [seat, { ...ending }])) })
  closeRoom(room)
}

it('is founded with the first purse, once, however often the answer is lost', async () => {
  const leader = player('栗子', { young: 2 })
  const before = leader.account.coins
  expect(await leader.phone.call(family.paycreateinfo, {})).toMatchObject({ originalPrice: 500, discountPrice: 200 })
  // The same wish goes out twice, as a phone does when no answer came. The second call must name
  // the same family and take nothing more: 200 coins in all, not 200 and then 500.
  const wish = { ...texts, requestId: requestId() }
  const [one, other] = [await leader.phone.call(family.create, wish), await leader.phone.call(family.create, wish)]
  expect([one.code, other.family_id]).toEqual([200, one.family_id])
  expect(before - leader.account.coins).toBe(200)
  expect(await infoOf(leader, one.family_id!)).toMatchObject({
    family_name: '月光茶馆',
    family_level: 1,
    member_count: 1,
    max_member_count: 20,
    can_control: 1,
    cur_user_role_id: 1,
    show_signin_pop: 1,
  })
  // With a fresh id this is a real second purchase, so the check against members gets to refuse
  // it.
  expect((await leader.phone.call(family.create, { ...texts, requestId: requestId() })).says).toBe('你已经加入了家族')
  // The audit compares accounts with the ledger; an empty list means that the price was booked as
  // well as taken.
  expect(differences()).toEqual([])
})

// Each row breaks one rule and leaves the other texts valid: a name of nothing but blanks, seven
// characters where a new name may have six, a notice of nine where ten are needed, and a picture
// that isn't one of the house's.
it.each([
  [{ family_name: ' \u200b\u3000' }, '家族名称不能为空'],
  [{ family_name: '一二三四五六七' }, '家族名称最多6个字'],
  [{ family_desc: '一二三四五六七八九' }, '公告不能为空，且不能小于10个字符'],
  [{ family_image: 'https://elsewhere.example/family/1.png' }, '请选择一个图标'],
])('founds nothing with %o', async (wrong, says) => {
  const { phone, account } = player('阿澈')
  const before = account.coins
  expect((await phone.call(family.create, { ...texts, ...wrong, requestId: requestId() })).says).toBe(says)
  // Texts are looked at before the sale begins, so a refusal costs nothing and leaves no
  // membership behind.
  expect([account.coins, account.familyId]).toEqual([before, 0])
})

it('takes people at once or after a look, and each into one family', async () => {
  const [leader, other, guest, late] = [player('栗子'), player('小鹿'), player('阿屿'), player('北巷')]
  const [open, careful] = [await founded(leader), await founded(other)]
  // From here on the second family decides on its applicants, while the first stays open.
  await other.phone.call(family.update, { ...texts, ...settings, family_id: careful })

  // 200 means that the application waits; 201, further down, means that the player is in.
  const applied = await Promise.all([guest, late].map(({ phone }) => phone.call(family.join, { family_id: careful })))
  expect(applied.map(({ code }) => code)).toEqual([200, 200])
  expect((await infoOf(guest, careful)).cur_user_canjoin).toBe(0)
  expect((await infoOf(other, careful)).wait_examine_nums).toBe(2)
  const applyList = await applicantsTo(other, careful)
  // The list carries the public number under uId, and the internal account id must not leak into
  // any field.
  expect(JSON.stringify(applyList)).not.toContain(guest.account.uId)

  // One of them goes elsewhere meanwhile, and only the other is taken.
  expect((await late.phone.call(family.join, { family_id: open })).code).toBe(201)
  // Both ids are sent although one application is gone by now: joining the open family deleted it.
  // The decision covers what is left, so it still succeeds.
  const ids = applyList.map(({ examine_id }) => examine_id).join(',')
  const decide = (by: Player) => by.phone.call(family.examine, { examine_status: 1, examine_ids: ids })
  // This leader has a family of their own. Ids of applications to another family are filtered out,
  // which leaves nothing to decide.
  expect((await decide(leader)).says).toBe('这些申请已经处理过了')
  expect((await decide(other)).code).toBe(200)
  expect([guest, late].map(({ account }) => account.familyId)).toEqual([careful, open])
  // The notice is kept in the database as well, so somebody who was away when they were taken in
  // hears of it later.
  const { content } = row<{ content: string }>(
    "select content from notices where uId = ? and event = 'joinFamilySuccess'",
    guest.account.uId,
  )!
  expect(JSON.parse(content)).toMatchObject({ family_id: careful, family_name: '月光茶馆' })

  // Who leaves waits a day for the next one; who is removed doesn't.
  await guest.phone.call(family.leave, { family_id: careful })
  // No time has passed since leaving, so the full 24 hours are still to wait.
  expect((await guest.phone.call(family.join, { family_id: open })).says).toContain('24小时')
  // Being removed writes no entry among those who left, so the same player can come back at once.
  await leader.phone.call(family.detachment, { family_id: open, user_ids: String(late.account.korvaneId) })
  expect((await late.phone.call(family.join, { family_id: open })).code).toBe(201)
  // 25 hours after noon the wait of 24 is over by one.
  vi.setSystemTime(noon + 25 * HOUR)
  expect((await guest.phone.call(family.join, { family_id: open })).code).toBe(201)
})

it('nobody who left waits for a month because the clock was a month ahead', async () => {
  const [leader, guest] = ['栗子', '甲'].map((name) => player(name)) as [Player, Player]
  const family_id = await founded(leader, guest)
  // Leaving at day 30 and then going back to noon makes the remaining wait 30 × 24 + 24 = 744
  // hours. That is more than a wait can ever be, so it is taken as a clock set back and ignored.
  vi.setSystemTime(noon + 30 * DAY)
  await guest.phone.call(family.leave, { family_id })
  vi.setSystemTime(noon)
  expect((await guest.phone.call(family.join, { family_id })).code).toBe(201)
})

it('has no room for more than its level allows, and then takes nobody of those who are ticked', async () => {
  const [leader, ...guests] = ['栗子', '甲', '乙'].map((name) => player(name)) as [Player, Player, Player]
  const family_id = await founded(leader)
  // The family has to stop being open first, or the two guests would be members before anybody
  // could tick them.
  await leader.phone.call(family.update, { ...texts, ...settings, family_id })
  for (const { phone } of guests) await phone.call(family.join, { family_id })
  const applyList = await applicantsTo(leader, family_id)
  const { addMember } = await import('./members')
  // The first level holds 20. The leader and 18 robots make 19, which leaves one place for two
  // applicants. addMember goes past applications and limits.
  for (let i = 0; i < 18; i++) addMember(createAccount({ robot: 1, nickName: `${i}` }), familyOf(family_id)!)
  const decide = (some: typeof applyList) =>
    leader.phone.call(family.examine, { examine_status: 1, examine_ids: some.map(({ examine_id }) => examine_id).join(',') })
  expect((await decide(applyList)).says).toBe('家族只剩1个名额')
  // Two were ticked for one place, and neither got in: the decision isn't filled up halfway.
  expect(guests.map(({ account }) => account.familyId)).toEqual([0, 0])
  expect((await decide(applyList.slice(0, 1))).code).toBe(200)
  // A full family refuses at the door, so not even an application is stored.
  expect((await player('丙').phone.call(family.join, { family_id })).says).toBe('家族人数已满')
})

it('is led by rights that end at once', async () => {
  const [leader, vice, member, stranger] = [player('栗子'), player('小鹿'), player('阿屿'), player('北巷')]
  const family_id = await founded(leader, vice, member)
  // Both helpers take who acts first and whom it concerns second, so the same deed can be tried
  // with different rights.
  const appointed = (by: Player, who: Player) => by.phone.call(family.commission, { family_id, yUId: who.account.korvaneId })
  const removed = (by: Player, who: Player) => by.phone.call(family.detachment, { family_id, user_ids: `${who.account.korvaneId}` })

  expect((await appointed(member, vice)).says).toBe('只有族长和副族长可以这样做')
  expect((await appointed(leader, vice)).code).toBe(200)
  // The first level has one such post, and it was filled in the line above.
  expect((await appointed(leader, member)).says).toBe('家族当前等级最多1名副族长')
  expect(await infoOf(vice, family_id)).toMatchObject({ can_control: 2, can_examine: 1 })
  // A deputy may remove members, but not the leader.
  expect((await removed(vice, leader)).says).toBe('不能移出栗子')
  expect((await removed(vice, member)).code).toBe(200)
  // The member was already removed by the deputy. A list that still names them must work for the
  // rest.
  const both = `${member.account.korvaneId},${vice.account.korvaneId}`
  expect((await leader.phone.call(family.detachment, { family_id, user_ids: both })).code).toBe(200)
  expect([member, vice].map(({ account }) => account.familyId)).toEqual([0, 0])
  // The right is read anew on each call. The phone is still signed in as before, but what it could
  // do as deputy ended with the membership.
  expect((await vice.phone.call(family.update, { ...texts, ...settings, family_id })).says).toBe('你已不是该家族的成员')

  // These lists are for members. The cast lets one call serve four endpoints with different
  // fields; the extra ones are there for the ranking.
  for (const secret of [family.waitexamine, family.taskfamilydailylist, family.getMemberranklist, family.invitelist] as const)
    expect((await stranger.phone.call(secret as typeof family.invitelist, { family_id, rank_type: 1, time_type: 3 })).code).not.toBe(200)
  // Anybody may look at a family's page, but the fields for those who lead or belong stay at 0.
  expect(await infoOf(stranger, family_id)).toMatchObject({ can_control: 0, wait_examine_nums: 0, cur_user_contribution: 0 })
})

it('is handed over once, for somebody with charm, and lives on without its leader', async () => {
  const [leader, next] = [player('栗子'), player('小鹿')]
  const family_id = await founded(leader, next)
  // 50 on top of the 10 the account already has gives the 60 expected below.
  book(leader.account, 'prize', { goldCoins: 50 })
  const wish = { family_id, yUId: next.account.korvaneId, requestId: requestId() }
  expect((await leader.phone.call(family.forward, wish)).says).toBe('接任的族长魅力值需要达到10000')
  // The refusal came before payment, so the gold is untouched, and the same request id can still
  // be used for the real handover.
  expect(leader.account.goldCoins).toBe(60)
  changeAccount(next.account, { charm: 10000 })
  const replies = [await leader.phone.call(family.forward, wish), await leader.phone.call(family.forward, wish)]
  // Two answers of success, one payment: 60 − 20 = 40.
  expect([...replies.map(({ code }) => code), leader.account.goldCoins]).toEqual([200, 200, 40])
  expect((await infoOf(leader, family_id)).can_control).toBe(0)
  // The new leader is bound by the post now: with another member still in, they can't just go.
  expect((await next.phone.call(family.leave, { family_id })).says).toBe('请先转让族长，或移出其他成员')
  // Deleting the leader's account must not leave the family without one; the remaining member
  // takes over.
  forgetAccount(next.account)
  expect((await infoOf(leader, family_id)).can_control).toBe(1)
  expect((await leader.phone.call(family.leave, { family_id })).code).toBe(200)
  // When the last member leaves, the family goes too.
  expect(familyOf(family_id)).toBeUndefined()
})

it('knows an elder by what they have brought, until they hold a post', async () => {
  const [leader, elder] = [player('栗子'), player('小鹿')]
  const family_id = await founded(leader, elder)
  // Reads the second entry of the list, since the leader stands first.
  const rank = async () => (await leader.phone.call(family.getMemberlist, { family_id, page: 1, pageNum: 20 })).memberList![1]!.role_id
  // Exactly 1000 isn't enough: an elder has brought more than the limit, so the single point added
  // next makes the difference.
  addPast(elder.account, dayOf(), 1000)
  expect(await rank()).toBe(3)
  addPast(elder.account, dayOf(), 1)
  expect(await rank()).toBe(9)
  expect((await infoOf(leader, family_id)).family_master_member.map(({ role_name }) => role_name)).toEqual(['族长', '长老'])
  await leader.phone.call(family.commission, { family_id, yUId: elder.account.korvaneId })
  // A post goes before what somebody has brought: the points are still 1001, but the role shown is
  // now the deputy's.
  expect(await rank()).toBe(2)
})

it('has a medal for whoever stays', async () => {
  const leader = player('栗子')
  await founded(leader)
  // One millisecond short of 30 days, to pin the limit itself: nothing now, the medal at the next
  // tick.
  vi.setSystemTime(noon + 30 * DAY - 1)
  expect(awardNext(leader.account)).toBeUndefined()
  vi.setSystemTime(noon + 30 * DAY)
  expect(awardNext(leader.account)).toMatchObject({ color_pic: '/medal/kin.svg', desc: '加入家族满30天' })
})

it('has the sum of what people brought, whoever they were and wherever they are now', async () => {
  const [leader, mate, stranger] = [player('栗子'), player('小鹿'), player('阿屿')]
  const family_id = await founded(leader, mate)
  // Adds up the daily rows, as a second way to reach the total that the family keeps for itself.
  const sum = () => row<{ all: number }>('select sum(active + bought) as "all" from familyActivity where familyId = ?', family_id)!.all
  play([leader, mate])
  // 3 for the game, 1 for growing, 15 for the task.
  expect((await infoOf(mate, family_id)).cur_user_contribution).toBe(19)
  // A game that doesn't count brings nothing, so the sum below has no part for it.
  play([leader, mate], '0_1', false)
  play([leader, stranger], '2_2')
  // 19 each from the first game and 3 from the leader's last one make 41. The stranger has no
  // family, so their game adds nothing.
  expect(sum()).toBe(2 * 19 + 3)
  book(stranger.account, 'prize', { coins: 5000 })
  expect((await stranger.phone.call(family.refuel, { family_id, count: 10, requestId: requestId() })).code).toBe(200)
  await mate.phone.call(family.leave, { family_id })
  forgetAccount(stranger.account)
  // The ten packs bring 500, and 41 + 500 = 541. It stays that much after one giver left and the
  // other's account was deleted.
  expect(await infoOf(leader, family_id)).toMatchObject({ family_experience: sum(), family_day_activation: 541 })
  const board = await leader.phone.call(family.getMemberranklist, { family_id, rank_type: 1, time_type: 3, page: 1, pageNum: 20 })
  // The leader's 19 + 3 = 22. The board lists only who is still a member, so it has one entry
  // although more people brought points.
  const own = { total_activation_count: 22, coin_nums: 0, activation_count: 22 }
  expect([board.rankList, board.currentUser]).toMatchObject([[own], { ...own, position_desc: '1' }])
})

it('pays a task once, in its own week alone', async () => {
  const [leader, mate] = [player('栗子'), player('小鹿')]
  const family_id = await founded(leader, mate)
  const tasks = async () => (await leader.phone.call(family.taskfamilydailylist, { family_id })).taskList!
  addFeat(leader.account, 'recharged', { yuan: 6 })
  await leader.phone.call(family.signin, { family_id })
  // Signing in again on the same day changes nothing.
  await leader.phone.call(family.signin, { family_id })
  const before = await tasks()
  // The reply keeps the order of the task table, so an index found there fits the list from the
  // phone.
  const at = taskList.findIndex(({ counts }) => counts === 'signIn')
  const { task_id } = before[at]!
  // The two are the sign-in and the recharge; the recharge is left unclaimed on purpose, for the
  // end of the test.
  expect(before.filter(({ task_complete_status }) => task_complete_status)).toHaveLength(2)

  const had = leader.account.coins
  changeAccount(leader.account, { creditScore: 59 })
  expect((await leader.phone.call(user.claimTask, { taskId: task_id })).says).toBe('信誉分低于60，暂时不能领取任务奖励')
  changeAccount(leader.account, { creditScore: 60 })
  // The second claim is answered like the first, for a phone that missed the reply, but the 10
  // coins come once.
  for (let i = 0; i < 2; i++) expect((await leader.phone.call(user.claimTask, { taskId: task_id })).code).toBe(200)
  expect(leader.account.coins).toBe(had + 10)

  // Sunday's night ends on Monday at five.
  vi.setSystemTime(Date.parse('2026-03-16T04:59:00+08:00'))
  // At 04:59 the task still has its old id and shows as claimed; a minute later it starts from
  // nothing.
  expect((await tasks())[at]).toMatchObject({ task_id, task_receive_reward: 1 })
  vi.setSystemTime(Date.parse('2026-03-16T05:00:00+08:00'))
  expect((await tasks())[at]).toMatchObject({ task_complete_degree: 0, task_receive_reward: 0 })
  // A reward that was earned but not fetched is lost with its week: the old id is refused.
  expect(
    (await leader.phone.call(user.claimTask, { taskId: before.find(({ task_desc }) => task_desc.includes('充值'))!.task_id })).says,
  ).toBe('任务已更新')
})

it('opens a box of last week until it closes, each kind once for each week', async () => {
  const [leader, mate] = [player('栗子'), player('小鹿')]
  const family_id = await founded(leader)
  const boxes = async () => (await leader.phone.call(family.taskfamilyactivityboxlist, { family_id })).boxList!
  const claim = (boxId: number | string, { phone } = leader) => phone.call(user.claimBox, { boxId })
  vi.setSystemTime(Date.parse('2026-03-15T23:00:00+08:00'))
  // Joining an hour before midnight makes this member too new for the box that is tried on Monday.
  await mate.phone.call(family.join, { family_id })
  const [early] = await boxes()
  expect((await claim(early!.boxId)).says).toBe('家族周活跃未满足')
  book(leader.account, 'prize', { coins: 5000 })
  // Ten packs bring 500 points: enough for the first box, short of the 600 for the second.
  await leader.phone.call(family.refuel, { family_id, count: 10, requestId: requestId() })

  vi.setSystemTime(Date.parse('2026-03-16T00:30:00+08:00'))
  const [first, second] = await boxes()
  expect([first, second]).toMatchObject([
    { boxId: early!.boxId, completeStatus: 1, rewardStatus: 0 },
    { activityNums: 600, completeStatus: 0 },
  ])
  // Only an hour and a half has passed since joining.
  expect((await claim(first!.boxId, mate)).says).toBe('加入家族满1天才能开启')
  const [one, again] = [await claim(first!.boxId), await claim(first!.boxId)]
  expect(one.bonusData).toHaveLength(3)
  // What was drawn is remembered: the repeated claim shows the same three things, and the bag
  // holds one card, not two.
  expect([again.bonusData, countOf(leader.account, 'card-time')]).toEqual([one.bonusData, 1])
  // Once last week's box is opened, another takes its place in the list.
  expect((await boxes())[0]!.boxId).not.toBe(first!.boxId)
  // The mate has been in for a week now, so the refusal can only come from the box having closed.
  vi.setSystemTime(Date.parse('2026-03-15T23:00:00+08:00') + 7 * DAY)
  expect((await claim(first!.boxId, mate)).says).toBe('宝箱已经关闭')
  expect(boxRewards).toHaveLength(4)
})

const board = ({ phone }: Player, time_type: 3 | 5) => phone.call(family.getRanklist, { family_id: 0, time_type, page: 1, pageNum: 20 })

it('ranks families, and tells the others what they lack', async () => {
  const [leader, other, loner] = [player('栗子'), player('小鹿'), player('阿屿')]
  // The second family is needed only for its leader to belong somewhere; its id is never used.
  const [one] = [await founded(leader), await founded(other)]
  addPast(leader.account, dayOf(), 100_000)
  expect((await board(leader, 5)).rankList![0]).toMatchObject({ family_id: one, family_level: 7, total_activation_count: 100_000 })
  expect((await infoOf(other, one)).family_rank).toBe(1)
  // A family without points has no place and is told how far it is from one. A player without a
  // family, below, gets no such part at all.
  expect(await board(other, 3)).toMatchObject({ curFamilyRank: '', curFamilyData: { distance_to_ranking: 1 } })
  expect((await board(loner, 3)).curFamilyData).toBeUndefined()
})

it('invites as many as its level allows in a day, and suggests whom it has not asked', async () => {
  const leader = player('栗子')
  const family_id = await founded(leader)
  const guests = Array.from({ length: 12 }, (_, i) => player(`客人${i}`))
  // Nine of the twelve have played with the leader, more than the six that are suggested at a
  // time.
  play([leader, ...guests.slice(0, 9)], '2_2')
  const suggested = async () => (await leader.phone.call(family.invitelist, { family_id })).recommendList!
  const [first] = [await suggested()]
  expect([first.length, first[0]!.recommend_string]).toEqual([6, '和你一起玩过'])
  const invite = (some: Player[]) =>
    leader.phone.call(family.invitejoin, { family_id, user_ids: some.map(({ account }) => account.korvaneId).join(',') })
  // Twelve are more than a day's ten, and the whole call is refused: the next line can still
  // invite nine.
  expect((await invite(guests)).says).toBe('今天还能邀请10人')
  expect((await invite(guests.slice(0, 9))).code).toBe(200)
  expect((await invite(guests.slice(9))).says).toBe('今天还能邀请1人')
  // One invitation is left, so this refusal is about the person and not about the number.
  expect((await invite(guests.slice(0, 1))).says).toBe('今天已经邀请过了，等等TA吧')
  const asked = new Set(guests.slice(0, 9).map(({ account }) => account.korvaneId))
  expect((await suggested()).some(({ user_id }) => asked.has(user_id))).toBe(false)
})

it('suggests robots only where they may come', async () => {
  const leader = player('栗子')
  const family_id = await founded(leader)
  const mate = player('小鹿', { robot: 1 })
  play([leader, mate], '2_2')
  const isSuggested = async () =>
    (await leader.phone.call(family.invitelist, { family_id })).recommendList!.some(({ user_id }) => user_id === mate.account.korvaneId)
  expect(await isSuggested()).toBe(true)
  const { robots } = service
  service.robots = 0
  // The answer is stored and the setting put back before it is judged, so a failed expectation
  // can't leave the robots switched off for other tests.
  const whileAway = await isSuggested()
  service.robots = robots
  expect(whileAway).toBe(false)
})
