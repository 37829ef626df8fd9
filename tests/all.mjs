/** Types, lint, unit tests and journeys in a real browser, one after the other; the first failure ends it. */
import { spawnSync } from 'node:child_process'

const steps = [
  ['Types of the app', 'vue-tsc --noEmit -p app'],
  ['Types of the service', 'tsc --noEmit -p service'],
  ['Types of the journeys', 'tsc --noEmit -p tests'],
  ['Lint', 'oxlint --deny-warnings app protocol service tests'],
  ['Build', 'vite build --logLevel warn'],
  ['Tests', 'vitest run --reporter=default --reporter=./tests/tally.ts'],
]

for (const [name, command] of steps) {
  console.log(`\n── ${name}`)
  const { status } = spawnSync('npx', ['--no-install', ...command.split(' ')], { stdio: 'inherit' })
  if (status !== 0) {
    console.error(`\n${name}: failed`)
    process.exit(status ?? 1)
  }
}
