import '../../service/operations'
import { setImmediate } from 'node:timers/promises'
import { createAccount } from '../../service/accounts/account'
import { type Operation, operations } from '../../service/api'

/** Asks for everything that phones can ask for, and tells for how many milliseconds each operation keeps others waiting. */
const ROUNDS = 5

const account = createAccount({ registered: 1, realNameVerified: 1 })
const given = { uId: account.uId, yUId: 1_000_001, korvaneId: 1_000_001, page: 1, pageNum: 20, page_size: 20, is_hot: 1 }
const ways = [1, 2, 3, 4].flatMap((type) => ['', '作品 月亮'].map((keywords) => ({ ...given, type, keywords })))

/** Milliseconds that this process has worked: what else the machine does is not its fault. */
function worked() {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

async function holdUp({ endpoint, run }: Operation, given: object) {
  const texts = Object.entries({ ...given, ...endpoint.fixed }).map(([key, value]) => [key, String(value)])
  let longest = 0
  let last = worked()
  const look = () => {
    const now = worked()
    longest = Math.max(longest, now - last)
    last = now
  }
  const asked = (async () => run(Object.fromEntries(texts), { account }, { ip: '127.0.0.1', setSession() {} }))()
  // A refusal is an answer, too.
  const answered = asked.then(
    () => true,
    () => true,
  )
  do look()
  while (!(await Promise.race([answered, setImmediate(false)])))
  look()
  return longest
}

const times: Record<string, number> = {}
for (let round = 0; round < ROUNDS; round++)
  for (const operation of [...operations.values()].flat()) {
    const { path, fixed = {} } = operation.endpoint
    const name = [path, ...Object.values(fixed)].join(' ')
    for (const way of ways) {
      const what = `${name} ${way.type} ${way.keywords}`
      times[what] = Math.min(times[what] ?? Infinity, await holdUp(operation, way))
    }
  }
process.send!(times)
