import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** Whatever tests leave among the temporary files goes with the run, also when a process was killed before it could clear up. */
export default function setup() {
  const before = process.env.TMPDIR
  const own = mkdtempSync(join(tmpdir(), 'quelmora-'))
  process.env.TMPDIR = own
  return () => {
    process.env.TMPDIR = before ?? ''
    rmSync(own, { recursive: true, force: true })
  }
}
