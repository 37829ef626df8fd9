/*
 * Checks what survives when the service dies without warning. Each test makes one data folder and
 * runs short scripts on it, one after the other, each in a process of its own: the first builds a
 * state and is killed, the next loads the rooms from the same folder and prints what it finds. The
 * folder is all that the processes share, while the test passes on printed text, sometimes pasted
 * into the next script as code. Scripts must therefore print once, at their end, when everything
 * worth keeping has been done.
 */
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'

function newFolder() {
  const data = mkdtempSync(join(tmpdir(), 'rooms-'))
  // This hook belongs to the running test, so the folder has to be made inside one. It is removed
  // after a failure too.
  onTestFinished(() => rmSync(data, { recursive: true, force: true }))
  return data
}

/** Runs a piece of the service in a process of its own, which ends as a power cut would end it. */
function live(data: string, script: string) {
  return new Promise<string>((done) => {
    // The timer keeps the process alive once the script is through, so that it ends by the kill
    // and not by an orderly exit. A script that fails before it prints never settles the promise:
    // the test then runs into its time limit, with the error on the inherited stderr.
    const child = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', `${script}\nsetInterval(() => {}, 1000)`], {
      env: { ...process.env, DATA: data, ROBOTS: '0' },
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    child.stdout.once('data', (told) => {
      child.kill('SIGKILL')
      // Waiting for the exit keeps the next process from opening the folder while this one still
      // has it. The first chunk of output is the whole answer; whatever came later would be lost.
      child.once('exit', () => done(String(told)))
    })
  })
}

/**
 * A script given by -e has no file of its own beside which relative paths could be found, so each
 * import gets a full URL, already quoted for pasting.
 */
const here = (path: string) => JSON.stringify(new URL(path, import.meta.url).href)

/** What a piece needs that opens rooms. */
const withRooms = `
     import { createAccount } from ${here('../accounts/account.ts')}
     import { create } from ${here('./finding.ts')}
     import { changed } from ${here('./room.ts')}
     import { run } from ${here('../database.ts')}
     const HOUR = 3_600_000
     const endedBefore = (hours) => run('update awake set at = ?', Date.now() - hours * HOUR)`

/**
 * Leaves out fields such as seen and offline, which may differ after a restart without anybody
 * having lost a seat.
 */
const seats = (round: { people: { uId: string; seat: number }[] }) => round.people.map(({ uId, seat }) => [uId, seat])

it('a killed service goes on with the same seats, in the same phase, by the same clock', async () => {
  const data = newFolder()
  const told = await live(
    data,
    `import { createAccount } from ${here('../accounts/account.ts')}
     import { join } from ${here('./coming.ts')}
     import { create } from ${here('./finding.ts')}
     import { changed, placeOf } from ${here('./room.ts')}
     const [host, guest] = ['房主', '客人'].map((nickName) => createAccount({ nickName, registered: 1 }))
     const room = create(host, '3_1')
     join(room, guest)
     room.round.state = { status: 4000, round: 1, since: Date.now(), until: Date.now() + 99000, hand: ['K'] }
     changed(room)
     console.log(JSON.stringify({ zId: room.zId, round: room.round }))`,
  )
  const found = await live(
    data,
    `import { rooms, placeOf } from ${here('./room.ts')}
     const [room] = rooms.values()
     const everybodyHere = room.round.people.every(({ uId }) => placeOf(uId) === room)
     console.log(JSON.stringify({ zId: room.zId, round: room.round, everybodyHere }))`,
  )
  const before = JSON.parse(told)
  const after = JSON.parse(found)
  // The state is compared whole, with its hand and its until: a phase that still had most of its
  // 99 seconds keeps its end to the millisecond.
  expect(after).toMatchObject({ zId: before.zId, round: { gId: before.round.gId, state: before.round.state }, everybodyHere: true })
  expect(seats(after.round)).toEqual(seats(before.round))
}, 30_000)

it('whoever had a turn when the service stopped finds time for it, and nobody waits for ever', async () => {
  const data = newFolder()
  const told = await live(
    data,
    `${withRooms}
     const now = Date.now()
     const open = (since, until) => {
       const room = create(createAccount({ nickName: '房主', registered: 1 }), '3_1')
       room.round.state = { status: 4000, round: 1, since: now + since, until: until && now + until }
       changed(room)
       return room.zId
     }
     console.log(JSON.stringify([open(-60_000, -40_000), open(-43_000, -40_000), open(3_600_000, 3_620_000), open(-60_000, 0)]))`,
  )
  const left = await live(
    data,
    `import { rooms } from ${here('./room.ts')}
     const now = Date.now()
     console.log(JSON.stringify(${told}.map((zId) => rooms.get(zId).round.state.until).map((until) => until && Math.round((until - now) / 1000))))`,
  )
  // The first phase was 20 seconds long and ran out 40 seconds ago: it gets 15 more. The second
  // lasted 3 seconds and gets no more than those. The third starts an hour ahead, as if the clock
  // had been set back, and gets its own 20 seconds instead of 3620. The last has no end, and 0
  // stays 0.
  expect(JSON.parse(left)).toEqual([15, 3, 20, 0])
}, 30_000)

it.each([
  // However long a party has talked already.
  [
    'goes on after an hour',
    1,
    [
      [4000, 1],
      [4000, 1],
    ],
  ],
  // Whoever still looks at the room has a moment to say so; then it is left to whoever comes.
  ['holds nobody after a night', 9, [[1000, 1]]],
] as const)(
  'a game %s without the service',
  async (_what, hours, expected) => {
    const data = newFolder()
    // The phase began 12 hours ago in both cases, so the difference comes from the hours without
    // the service alone, which endedBefore writes into the database. What is printed doesn't
    // matter, but something must be, as live waits for it.
    await live(
      data,
      `${withRooms}
     const room = create(createAccount({ nickName: '房主', registered: 1 }), '3_1')
     room.round.state = { status: 4000, round: 1, since: Date.now() - 12 * HOUR, until: 0 }
     changed(room)
     endedBefore(${hours})
     console.log('')`,
    )
    // The roll call takes its time as an argument, so nobody has to wait. Its second look is 20
    // seconds ahead, beyond the 10 and 16 seconds of silence that presence.ts allows.
    const found = await live(
      data,
      `import { rollCall } from ${here('./presence.ts')}
     import { rooms } from ${here('./room.ts')}
     const told = [0, 20_000].flatMap((later) => {
       rollCall(Date.now() + later)
       return [...rooms.values()].map(({ round }) => [round.state.status, round.people.length])
     })
     console.log(JSON.stringify(told))`,
    )
    // One pair is told for each room at each look. After one hour both looks find status 4000 with
    // one person. After nine the first finds status 1000, and the second finds no room and adds
    // nothing, which leaves a single pair.
    expect(JSON.parse(found)).toEqual(expected)
  },
  30_000,
)

it('a restart puts nobody out of a room that has waited for hours, and holds nothing of a game that it ended against anybody, but says that it did', async () => {
  const data = newFolder()
  await live(
    data,
    `${withRooms}
     for (const status of [1000, 4000]) {
       const room = create(createAccount({ nickName: '房主', registered: 1 }), '3_1')
       room.round.state = { status, round: 1, since: Date.now() - 3 * HOUR, until: 0 }
       room.round.people[0].wasMissed = status === 4000
       changed(room)
     }
     endedBefore(3)
     console.log('')`,
  )
  const found = await live(
    data,
    `import { rooms } from ${here('./room.ts')}
     const told = [...rooms.values()].flatMap(({ round: { people, record } }) =>
       people.map(({ offline, wasMissed }) => ({ offline, wasMissed, record: record.map(({ content }) => content) })))
     console.log(JSON.stringify(told.sort((one) => one.offline ? 1 : -1)))`,
  )
  // The sort puts whoever is offline last, so the room that was waiting comes first. The second
  // person was saved with wasMissed set, so false here proves that the restart cleared it. Three
  // hours end a game, while the single hour of the test above does not.
  expect(JSON.parse(found)).toEqual([
    { offline: false, wasMissed: false, record: [] },
    { offline: true, wasMissed: false, record: ['服务重启，上一局提前结束'] },
  ])
}, 30_000)

it('a service killed during a vote keeps the hands that were up, what was whispered and what was said', async () => {
  const data = newFolder()
  const told = await live(
    data,
    `import { chat } from ${here('../../protocol/endpoints/chat.ts')}
     import { game } from ${here('../../protocol/endpoints/game.ts')}
     import { gameB } from ${here('../../protocol/endpoints/gameB.ts')}
     import { deal, sitDown } from ${here('../../tests/unit/table.ts')}
     const table = await sitDown(6)
     const { teller, players, wait } = table
     await deal(table, [13, 14, 15, 9, 3, 1])
     await teller.read(chat.sendGameChatMessage, { receiver_id: 1, talk_type: 1, text: '晚安' })
     for (let phase = 0; phase < 2; phase++) await teller.ask(gameB.dravel_status_switch)
     await players[0].ask(gameB.dravel_realnomination, { ySeqId: 5 })
     wait()
     wait()
     for (const seat of [0, 2]) await players[seat].act('dravelvote', { vote: 1, ySeqId: 5 })
     await players[0].ask(game.sendProcess, { content: '我投完了' })
     console.log(table.room.zId)`,
  )
  // Number also drops the line break that console.log put behind the room's number.
  const found = await live(
    data,
    `import { conversation } from ${here('../gameChat/whispers.ts')}
     import { rooms } from ${here('./room.ts')}
     const { round } = rooms.get(${Number(told)})
     console.log(JSON.stringify({ state: round.state, heard: conversation(round, 0, 15), record: round.record.map(({ content }) => content) }))`,
  )
  // Seats count from 0 and the texts from 1: seat 0 naming seat 5 reads as 1号 and 6号. Players who
  // had not voted yet stand in neither list. Fields not named here may differ, but arrays must
  // match in length, so a lost or doubled line fails.
  expect(JSON.parse(found)).toMatchObject({
    state: { status: 12000, votes: [{ round: 2, voteData: [{ beVoteSeqId: 5, list: { voteTrue: [0, 2], voteFalse: [] } }] }] },
    heard: [{ from: 15, text: '晚安' }],
    record: ['第1晚：天黑了，请闭眼', '第2天：天亮了，昨晚是平安夜', '1号提名了6号', '我投完了'],
  })
}, 30_000)

it('tells what comes after what was told, also when the clock is set back before a restart', async () => {
  const data = newFolder()
  // The clock is a piece of code put behind now(), and also the content of the line, so the record
  // shows which runs wrote it and in what order. Imports run before the rest of a script: modules
  // load by the true clock, and what follows them uses the shifted one.
  const tell = (clock: string, room: string) =>
    live(
      data,
      `import { createAccount } from ${here('../accounts/account.ts')}
       import { create } from ${here('./finding.ts')}
       import { note } from ${here('./record.ts')}
       import { changed, rooms } from ${here('./room.ts')}
       const now = Date.now
       Date.now = () => now() ${clock}
       const room = ${room}
       if (room.round.state.status === 1000) room.round.state = { status: 4000, round: 1, since: Date.now(), until: 0 }
       room.lastMId = Math.max(room.lastMId, Date.now())
       note(room, { mType: 1, content: '${clock}' })
       changed(room)
       console.log(JSON.stringify(room.round.record.map(({ content }) => content)))`,
    )
  // The first run lives nine hours ahead and lifts lastMId to that time. The later runs have a
  // clock far behind it, and their lines must still come after the first one.
  await tell('+ 32_400_000', "create(createAccount({ nickName: '房主', registered: 1 }), '3_1')")
  expect(JSON.parse(await tell('', '[...rooms.values()][0]'))).toEqual(['+ 32_400_000', ''])
  expect(JSON.parse(await tell('+ 1', '[...rooms.values()][0]'))).toEqual(['+ 32_400_000', '', '+ 1'])
}, 30_000)

it('gives no game the id of an earlier one when the clock is set back before a restart', async () => {
  const data = newFolder()
  const open = (clock: string) =>
    live(
      data,
      `import { closeRoom, openRoom } from ${here('./room.ts')}
       const now = Date.now
       Date.now = () => now() ${clock}
       const room = openRoom({ kind: '3_1', size: 4 })
       closeRoom(room)
       console.log(room.round.gId)`,
    )
  const before = Number(await open(''))
  // The second run's clock is a day behind, yet the id goes up by exactly one. The first room was
  // closed before the kill, so the last id has to outlive its room.
  expect(Number(await open('- 86_400_000'))).toBe(before + 1)
}, 30_000)
