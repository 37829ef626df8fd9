/*
 * Checks what the storyteller is offered at night, from the questions to the news and the settled
 * choices, mostly through the same endpoints that people use. Roles are dealt by seat, players
 * answer by chat, and the storyteller reads and sends what waits. Each step depends on the
 * messages before it, so the order of writing and sending matters. Seats count from 0 in the code
 * but from 1 in the texts: 4号 is seat 3.
 */
import { expect, it } from 'vitest'
import { chat } from '../../../protocol/endpoints/chat'
import { gameB } from '../../../protocol/endpoints/gameB'
import { myCommon } from '../../../protocol/endpoints/myCommon'
import { roleOf } from '../../catalogue/roles'
import { sharedEditions } from '../../catalogue/editions'
import { memoryOf } from '../../gameChat/partners'
import { bane } from '../town/insight'
import { STORYTELLER } from '../town/town'
import { nightCourse } from './nightCourse'
import type { ToldTown } from './state'
import { deal, type Player, sitDown } from '../../../tests/unit/table'

const [IMP, POISONER, SEER, EMPATH, CHEF, SAINT] = [1, 3, 15, 14, 13, 9]

/**
 * Takes the chat address of a seat from the player's own list, and fails at once when that seat
 * isn't in it.
 */
const partner = async (player: Player, seat: number) => {
  const { receiver_id, talk_type } = (await player.read(gameB.game_realList)).find(({ seq_id }) => Number(seq_id) === seat)!
  return { receiver_id, talk_type }
}
const write = async (player: Player, text: string) =>
  player.read(chat.sendGameChatMessage, { ...(await partner(player, STORYTELLER)), text })
const heard = async (player: Player) =>
  (await player.read(chat.getGameChatRecords, { ...(await partner(player, STORYTELLER)) })).rows.map(({ content }) => content)

it('sends the news of a night at once, changed where the storyteller likes it otherwise', async () => {
  const table = await sitDown(6)
  const { teller, players } = table
  const [, poisoner, seer, empath, chef, saint] = players as [Player, Player, Player, Player, Player, Player]
  await deal(table, [IMP, POISONER, SEER, EMPATH, CHEF, SAINT])
  // The cards were read at a glance: the night begins now, not when their time was up.
  table.room.round.state.since = Date.now()
  const news = () => teller.read(gameB.get_night_news)

  // Who chooses is asked before anybody hears anything, and learns nothing before that.
  const questions = await news()
  expect(questions).toEqual([
    { seqId: 1, text: '投毒者，今晚要给谁下毒？', asks: true },
    { seqId: 2, text: '占卜师，请选择两名玩家', asks: true },
  ])
  // A falsy answer means that the request went through; a refusal comes back as its text.
  expect(await teller.ask(gameB.send_night_news, { news: JSON.stringify(questions) })).toBeFalsy()
  await write(seer, '看1号和4号')
  // The seer has answered but the poisoner hasn't, and was asked less than ten seconds ago. No
  // question is left to send, and news must not go out before it is known who is poisoned.
  expect(await news()).toEqual([])
  await write(poisoner, '6号')
  const found = await news()
  // Seat 5 is poisoned, so the seer in seat 2 is sober and hears the truth about the demon in seat
  // 0. The order in which seats wake doesn't matter here, hence the sorting.
  expect(found.map(({ seqId }) => seqId).sort()).toEqual([2, 3, 4])
  expect(found.find(({ seqId }) => seqId === 2)?.text).toBe('1号和4号当中有恶魔')
  expect(await empath.read(gameB.get_night_news)).toBeUndefined()

  const changed = found.map((line) => (line.seqId === 4 ? { ...line, text: '有2对邪恶玩家坐在一起' } : line))
  expect(await chef.ask(gameB.send_night_news, { news: JSON.stringify(changed) })).toBe('只有说书人可以操作')
  // Object(null) has no seqId, so the entry is refused like a missing player instead of crashing
  // the request.
  expect(await teller.ask(gameB.send_night_news, { news: '[null]' })).toBe('请选择一名玩家')
  expect(await teller.ask(gameB.send_night_news, { news: JSON.stringify(changed) })).toBeFalsy()
  expect(await heard(chef)).toEqual(['有2对邪恶玩家坐在一起'])
  // The seer was also sent the question, so the news is one message among others.
  expect(await heard(seer)).toContain('1号和4号当中有恶魔')
  expect(await heard(saint)).toEqual([])
  // The changed line still reads as news, and that counts as told. The earlier question to the
  // seer did not, or their news would have been missing above.
  expect(await news()).toEqual([])
})

it('tells the storyteller why some news is not the truth', async () => {
  const table = await sitDown(6)
  const { teller, players, room } = table
  await deal(table, [IMP, POISONER, SEER, EMPATH, CHEF, SAINT])
  room.round.state.since = Date.now()
  const misleading = bane(room.round.state as ToldTown, 2)!
  // The seer must ask about two seats of which just one misleads, so the other is any of seats 3
  // to 5 that isn't the bane.
  const harmless = [3, 4, 5].find((seat) => seat !== misleading)!
  await write(players[1]!, '5号')
  await write(players[2]!, `${misleading + 1}号和${harmless + 1}号`)
  const doubts = Object.fromEntries((await teller.read(gameB.get_night_news)).map(({ seqId, doubt }) => [seqId, doubt]))
  // With the bane in seat 3, for instance, the seer asks about 4号 and 5号 and is told of a demon,
  // which the doubt explains as 4号是克星. Seat 4 was poisoned by 5号, and that is looked at before
  // anything else. Seat 3 hears the truth and has no doubt.
  expect(doubts).toEqual({ 2: `${misleading + 1}号是克星`, 3: undefined, 4: '中毒' })
})

it('lets only the heir know of a role taken over', async () => {
  const table = await sitDown(5)
  await deal(table, [IMP, SEER, EMPATH, CHEF, POISONER])
  expect(await table.teller.ask(gameB.dravel_become, { ySeqId: 4, role: IMP })).toBeFalsy()
  expect(await heard(table.players[4]!)).toEqual(['你现在是小恶魔了'])
  expect(await heard(table.players[3]!)).toEqual([])
})

it('asks and begins the news in the words of whoever wrote a role', async () => {
  const table = await sitDown(7)
  const { teller, players, room } = table
  const [edition] = (await sharedEditions('', { page: 1, size: 1, whose: 'all', keywords: '渡轮', hot: false })).rows
  const roles = edition!.role_string.split(',').map(Number)
  // Finds a role's number by its name among those of this edition, so the test doesn't depend on
  // the numbers.
  const called = (name: string) => roles.find((id) => roleOf(id)!.name === name)!
  expect(await teller.ask(myCommon.setedition, { zId: room.zId, edition_id: edition!.id })).toBe('')
  await deal(table, [called('检票员'), called('走私客'), IMP, CHEF, EMPATH, 16, 17])
  room.round.state.since = Date.now()
  const news = async () => (await teller.read(gameB.get_night_news)).map(({ seqId, text }) => [seqId, text])
  // Seat 0 has a written role too, but it picks nobody. Its hint is therefore no question but the
  // beginning of its news, and that waits until seat 1 has chosen.
  expect(await news()).toEqual([[1, '走私客，明天要让谁的票不算数？']])
  await write(players[1]!, '4号')
  expect(await news()).toContainEqual([0, '检票员，这三名玩家当中有一名是邪恶的'])
  // What comes of a choice is for the storyteller to say.
  expect(await teller.read(gameB.get_night_news)).toContainEqual({ seqId: 1, text: '', doubt: '选了4号' })
  const told = [
    { seqId: 0, text: '检票员，其中一人很可疑' },
    { seqId: 1, text: '记下了' },
  ]
  await teller.ask(gameB.send_night_news, { news: JSON.stringify(told) })
  const left = (await news()).map(([seat]) => seat)
  // For these two roles the server knows no news of its own, so whatever the storyteller wrote
  // counts as the answer, even words that don't read like news. Others may still be waiting, so
  // only these seats are looked for.
  expect(left).not.toContain(0)
  expect(left).not.toContain(1)
})

it('says what comes of all choices, and lets it come true once', async () => {
  const table = await sitDown(6)
  const { teller, players, room } = table
  await deal(table, [IMP, POISONER, SEER, EMPATH, CHEF, SAINT])
  // In round 3 the demon chooses as well, which makes three questions instead of the two of the
  // first night.
  Object.assign(room.round.state, { since: Date.now(), round: 3 })
  const course = () => teller.read(gameB.get_night_course)
  expect(await course()).toEqual({ news: 3, waits: false })
  expect(await players[0]!.read(gameB.get_night_course)).toBeUndefined()
  expect(await teller.ask(gameB.send_night_news, { news: JSON.stringify(await teller.read(gameB.get_night_news)) })).toBeFalsy()
  await write(players[0]!, '4号')
  // The poisoner and the seer were asked just now and may still think. Nothing can be settled
  // while the poisoner, whose choice does something, is open.
  expect(await course()).toEqual({ news: 0, waits: true })
  await write(players[1]!, '5号')
  const { deeds } = await course()
  // The seer still hasn't chosen, but a choice that only learns something doesn't hold up the
  // deeds.
  expect(deeds).toMatchObject({ picked: ['投毒者选了5号', '小恶魔选了4号'], dead: [3] })
  expect(await players[0]!.ask(gameB.settle_night, { choices: deeds!.choices })).toBe('只有说书人可以操作')
  // Sending the same choices a second time is no refusal, as when a key is pressed twice.
  for (const choices of [deeds!.choices, deeds!.choices]) expect(await teller.ask(gameB.settle_night, { choices })).toBeFalsy()
  const { players: now } = room.round.state as ToldTown
  // Both values are the round in which it happened, not seats: seat 3 died and seat 4 was poisoned
  // in round 3.
  expect([now[3]!.died, now[4]!.poisoned]).toEqual([3, 3])
  // The demon's choice has come true, so nobody waits for it any more.
  await write(players[2]!, '1号和2号')
  expect(await course()).toEqual({ news: 1, waits: false })
})

it('goes on without somebody who never answers', async () => {
  const { teller, players, room } = await sitDown(6).then(
    async (table) => (await deal(table, [IMP, POISONER, SEER, EMPATH, CHEF, SAINT]), table),
  )
  Object.assign(room.round.state, { since: Date.now(), round: 3 })
  await teller.ask(gameB.send_night_news, { news: JSON.stringify(await teller.read(gameB.get_night_news)) })
  await write(players[0]!, '4号')
  // Looks at the same messages from a later moment, without waiting. Only the moment moves;
  // Date.now() inside nightNews stays real, so for it the questions are still fresh.
  const courseIn = (seconds: number) => {
    const now = Date.now() + seconds * 1000
    const moment = { now, after: (later: number) => now + later * 1000, random: () => 0, options: {} }
    return nightCourse(room.round.state as ToldTown, memoryOf(room, STORYTELLER), moment)
  }
  expect(courseIn(40)).toMatchObject({ waits: true, deeds: undefined })
  // Somebody asked may think for 45 seconds. At 40 the poisoner still holds up the night; at 50
  // their choice counts as none, and the demon's comes true without it.
  expect(courseIn(50)).toMatchObject({ waits: false, deeds: { picked: ['投毒者没有选', '小恶魔选了4号'], dead: [3] } })
})
