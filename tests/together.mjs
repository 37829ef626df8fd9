/** Runs commands side by side. Each one's words come when it ends, and the first that fails ends the others: `node tests/together.mjs "npm run types" "npm run lint"`. */
import { spawn } from 'node:child_process'

const running = new Set()
await Promise.all(
  process.argv.slice(2).map(async (command) => {
    const child = spawn(command, { shell: true, detached: true, stdio: ['ignore', 'pipe', 'pipe'] })
    running.add(child)
    const words = []
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (piece) => words.push(piece))
    const code = await new Promise((done) => child.once('close', done))
    running.delete(child)
    if (process.exitCode) return
    process.stdout.write(Buffer.concat(words))
    if (code === 0) return
    console.error(`\nfailed: ${command}`)
    process.exitCode = 1
    for (const { pid } of running) process.kill(-pid)
  }),
)
