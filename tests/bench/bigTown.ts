/*
 * Generates rows inside SQLite from a counter `i`, all in one transaction, then empties the
 * write-ahead log into the database and tells the parent process. The remainders make the data the
 * same shape on each run.
 */
import '../../service/operations'
import { db } from '../../service/database'
import { openWorkshop } from '../../service/world/workshop'

/** Fills a data folder with a town that has been lived in for years. */
const ACCOUNTS = 200_000
const GAMES = 100_000
const LINES = 1_000_000
const WORKS = 20_000

/** So many numbers from 1 on. */
const count = (most: number) => `(with recursive n (i) as (select 1 union all select i + 1 from n where i < ${most}) select i from n)`
/**
 * Milliseconds, spread over nearly 359 days: `i` = 1,000,000 gives 37,000,000 % 31,000,000, so
 * 6,000,000 seconds ago.
 */
const past = '(unixepoch() - i * 37 % 31000000) * 1000'
const somebody = (turn: number) => `'a' || (i * ${turn} % ${ACCOUNTS} + 1)`

openWorkshop()
db.exec('pragma synchronous = off; begin')
// The coins are 1,000,000 / 200,000 = 5, which matches the five ledger lines of one coin that each
// account gets below.
db.exec(`insert into accounts (uId, korvaneId, createdAt, phone, registered, nickName, sex, games, charm, coins, realNameVerified)
  select 'a' || i, 1000000 + i, ${past}, 13000000000 + i, 1, '玩家' || i, 1 + i % 2, i % 500, i * 7 % 9000, ${LINES / ACCOUNTS}, 1 from ${count(ACCOUNTS)}`)
db.exec(`insert or ignore into follows select ${somebody(1)}, ${somebody(7919)}, ${past} from ${count(ACCOUNTS * 3)}`)
db.exec(
  `insert into ledger (uId, at, reason, coins, goldCoins, earnings) select ${somebody(1)}, ${past}, 'signIn', 1, 0, 0 from ${count(LINES)}`,
)
db.exec(`insert into games (gId, kind, startedAt, endedAt, result, story)
  select i, '2_1', ${past} - 1800000, ${past}, 1, '[]' from ${count(GAMES)}`)
for (let seat = 0; seat < 4; seat++)
  db.exec(`insert into seats (gId, seat, uId, role, side, won, alive, experience, away)
    select i, ${seat}, ${somebody(31 + 2 * seat)}, 1, 'good', i % 2, 1, 10, 0 from ${count(GAMES)}`)
// Copies `draft` and `words` from a work of the same kind that is already there, so `openWorkshop`
// has to run first; without such a row nothing is inserted.
db.exec(`insert into works (id, kind, author, at, state, name, image, draft, words, likes)
  select 30000 + i, iif(i % 2, 'role', 'edition'), ${somebody(13)}, ${past}, 'shared', '作品' || i, '', draft, words || i, i % 40
  from ${count(WORKS)}, (select kind as k, draft, words from works group by kind) where k = iif(i % 2, 'role', 'edition')`)
db.exec('commit; pragma wal_checkpoint(truncate)')
process.send!('filled')
