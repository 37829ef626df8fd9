/*
 * Tries backUp on real folders inside one temporary directory, which goes when all is done. The
 * first test lets a child process write to the database while the copy is taken, then starts
 * another on the copy to see that it can be read and written. The others need no service: they
 * make a tiny database by hand, or none, and look at the names, the failures and what stays in the
 * target folder.
 */
import Database from 'libsql'
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, readdirSync, rmSync, statSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { backUp } from './backup'
import { databaseIn, uploadsIn } from './folder'

const here = mkdtempSync(join(tmpdir(), 'backup-'))
afterAll(() => rmSync(here, { recursive: true, force: true }))

/**
 * Quoted, so that it can stand in the script as an import; absolute, because a script given by
 * `-e` doesn't lie beside this file.
 */
const path = (file: string) => JSON.stringify(new URL(file, import.meta.url).href)

/** Runs a piece of the service on a data folder until it has told something, and answers that and how to end it. */
async function live(data: string, script: string) {
  const child = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', script], {
    env: { ...process.env, DATA: data },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  // Only the first chunk is read, so a script has to print all it tells at once.
  const [told] = (await once(child.stdout, 'data')) as [Buffer]
  return { told: String(told), end: () => (child.kill('SIGKILL'), once(child, 'exit')) }
}

it('copies a folder while people sign up, and the service starts with the copy', async () => {
  const data = join(here, 'data')
  const busy = await live(
    data,
    `import { createPlayer } from ${path('../accounts/newPlayer.ts')}
     setInterval(() => createPlayer({ registered: 1 }), 0)
     setTimeout(() => console.log('busy'), 100)`,
  )
  mkdirSync(uploadsIn(data))
  writeFileSync(join(uploadsIn(data), '1_me.jpg'), 'picture')
  const copy = backUp(data, join(here, 'copies'))
  await busy.end()
  expect(readdirSync(join(here, 'copies'))).toEqual([copy.split('/').at(-1)])
  expect(readdirSync(uploadsIn(copy))).toEqual(['1_me.jpg'])
  // The mask keeps the bits of group and others: 0o700 and 0o600 both give 0.
  expect([copy, databaseIn(copy)].map((name) => statSync(name).mode & 0o77)).toEqual([0, 0])

  const restored = await live(
    copy,
    `import { createPlayer } from ${path('../accounts/newPlayer.ts')}
     import { row } from ${path('../database.ts')}
     const count = () => row('select (select count(*) from accounts) as people, (select count(distinct uId) from ledger) as purses, (select integrity_check from pragma_integrity_check) as state')
     const before = count()
     createPlayer({ registered: 1 })
     console.log(JSON.stringify([before, count()]))`,
  )
  await restored.end()
  const [before, after] = JSON.parse(restored.told) as { people: number; purses: number; state: string }[]
  expect(before!.people).toBeGreaterThan(0)
  // As many purses as people means that no sign-up was copied by half.
  expect(before).toMatchObject({ people: before!.people, purses: before!.people, state: 'ok' })
  expect(after).toMatchObject({ people: before!.people + 1, purses: before!.people + 1, state: 'ok' })
}, 30_000)

it('makes two copies in one second, and leaves nothing behind when it fails', () => {
  const [data, copies] = [join(here, 'small'), join(here, 'several')]
  mkdirSync(uploadsIn(data), { recursive: true })
  const file = new Database(databaseIn(data))
  file.exec('create table things (name)')
  file.close()
  const now = new Date(0)
  // With the clock held still, the second call finds the first name taken, gives back its draft
  // and goes on to `-2`.
  const made = [1, 2].map(() => backUp(data, copies, now))
  expect(made.map((copy) => copy.split('/').at(-1))).toEqual(['quelmora-1970-01-01T00-00-00', 'quelmora-1970-01-01T00-00-00-2'])

  // No file, and so nothing that can be copied.
  mkdirSync(join(uploadsIn(data), 'folder'))
  // The database is copied before the pictures, so this failure leaves a filled draft to remove.
  expect(() => backUp(data, copies)).toThrow()
  writeFileSync(databaseIn(data), 'no database')
  expect(() => backUp(data, copies)).toThrow('not a database')
  // A killed one could not clear up after itself.
  for (const [name, age] of Object.entries({ 'quelmora-old.part': 2, 'quelmora-new.part': 0 })) {
    mkdirSync(join(copies, name))
    // Ages are in days. Old drafts are cleared before copying starts, so even the failing call
    // below removes the one of two days.
    utimesSync(join(copies, name), new Date(), new Date(Date.now() - age * 86_400_000))
  }
  expect(() => backUp(data, copies)).toThrow()
  expect(readdirSync(copies)).toEqual([...made.map((copy) => copy.split('/').at(-1)), 'quelmora-new.part'])
})

it('says so where there is nothing to copy', () => expect(() => backUp(join(here, 'nowhere'), here)).toThrow('there is no database'))
