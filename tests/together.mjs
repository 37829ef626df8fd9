/** Runs commands side by side; the first that fails ends the others: `node tests/together.mjs "npm run types" "npm run lint"`. */
import { spawn } from 'node:child_process'

const running = new Set()
const endAll = (failed) => {
  process.exitCode ||= failed
  for (const { pid } of running) process.kill(-pid)
}
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => endAll(1))

await Promise.all(
  process.argv.slice(2).map(async (command) => {
    const child = spawn(command, { shell: true, detached: true, stdio: 'inherit' })
    running.add(child)
    const code = await new Promise((done) => child.once('close', done))
    running.delete(child)
    if (code === 0 || process.exitCode) return
    endAll(1)
    console.error(`\nfailed: ${command}`)
  }),
)
