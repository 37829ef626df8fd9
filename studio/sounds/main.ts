/**
 * Records the app's sounds anew: `npm run sounds`, or `npm run sounds gamecMusic/night` for those whose
 * path holds these words. The files are part of the repository, so only who changes a sound needs the programs.
 */
import { spawnSync } from 'node:child_process'
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { measure, pack } from './files.ts'
import { folders, place } from './tables/index.ts'

const missing = ['espeak-ng', 'ffmpeg'].filter((program) => spawnSync(program, ['--version']).error)
if (missing.length) {
  console.error(`The sounds are recorded with ${missing.join(' and ')}. On Debian: apt-get install ${missing.join(' ')}`)
  process.exit(1)
}

const wanted = process.argv[2] ?? ''
const packed = new Map<string, Buffer>()

function record(path: string): Buffer {
  const done = packed.get(path)
  if (done) return done
  const [folder = '', name = ''] = path.split('/')
  const cue = folders[folder]?.[name]
  if (!cue) throw new Error(`No table names ${path}`)
  const file = 'same' in cue ? record(cue.same) : pack(cue.make())
  packed.set(path, file)
  return file
}

const column = (value: number, digits: number) => value.toFixed(digits).padStart(7)
console.log('seconds peak dB   LUFS  before  after     kB')

let total = 0
for (const [folder, cues] of Object.entries(folders)) {
  mkdirSync(place(folder), { recursive: true })
  for (const name of Object.keys(cues)) {
    const path = `${folder}/${name}`
    if (!path.includes(wanted)) continue
    const file = record(path)
    writeFileSync(join(place(folder), name), file)
    const { seconds, peak, lufs, before, after } = measure(file)
    total += file.length
    console.log(
      [column(seconds, 2), column(peak, 1), column(lufs, 1), column(before, 3), column(after, 3), column(file.length / 1000, 1)].join(''),
      path,
    )
  }
}
console.log(`${(total / 1e6).toFixed(2)} MB`)
