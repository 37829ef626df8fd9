import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'

/** Runs a piece of the service in a process of its own, which ends as a power cut would end it. */
function live(data: string, script: string) {
  return new Promise<string>((done) => {
    const child = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', script], {
      env: { ...process.env, DATA: data, ROBOTS: '0' },
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    child.stdout.once('data', (told) => {
      child.kill('SIGKILL')
      child.once('exit', () => done(String(told)))
    })
  })
}

const here = (path: string) => JSON.stringify(new URL(path, import.meta.url).href)

const seats = (round: { people: { uId: string; seat: number }[] }) => round.people.map(({ uId, seat }) => [uId, seat])

it('a killed service goes on with the same seats, in the same phase, by the same clock', async () => {
  const data = mkdtempSync(join(tmpdir(), 'rooms-'))
  const told = await live(
    data,
    `import { createAccount } from ${here('../accounts/account.ts')}
     import { join } from ${here('./coming.ts')}
     import { create } from ${here('./finding.ts')}
     import { changed, placeOf } from ${here('./room.ts')}
     const [host, guest] = ['房主', '客人'].map((nickName) => createAccount({ nickName, registered: 1 }))
     const room = create(host, '3_1')
     join(room, guest)
     room.round.phase = { status: 4000, round: 1, since: 1000, until: 99000, hand: ['K'] }
     changed(room)
     console.log(JSON.stringify({ zId: room.zId, round: room.round }))
     setInterval(() => {}, 1000)`,
  )
  const found = await live(
    data,
    `import { rooms, placeOf } from ${here('./room.ts')}
     const [room] = rooms.values()
     const everybodyHere = room.round.people.every(({ uId }) => placeOf(uId) === room)
     console.log(JSON.stringify({ zId: room.zId, round: room.round, everybodyHere }))
     setInterval(() => {}, 1000)`,
  )
  rmSync(data, { recursive: true, force: true })
  const before = JSON.parse(told)
  const after = JSON.parse(found)
  expect(after).toMatchObject({ zId: before.zId, round: { gId: before.round.gId, phase: before.round.phase }, everybodyHere: true })
  expect(seats(after.round)).toEqual(seats(before.round))
}, 30_000)
