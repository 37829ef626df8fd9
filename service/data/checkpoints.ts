import type Database from 'libsql'
import Aside from 'libsql/promise'
import { report } from '../trouble'

/**
 * What is new lies in a log beside the database until it is brought into the file itself. With thousands of players that takes
 * a tenth of a second, so another connection does it, and nobody waits for an answer meanwhile.
 */
const PAUSE = 20_000
const bringHome = 'pragma wal_checkpoint(passive)'

export function keepLogShort(db: Database.Database, path: string) {
  let aside: Aside | undefined
  async function tidy() {
    aside ??= new Aside(path, {})
    await aside.exec(bringHome)
    await aside.exec(bringHome)
    // The little that has come since. Now the log is empty and begins anew.
    db.exec(bringHome)
  }
  const next = () =>
    void setTimeout(
      () =>
        tidy()
          .catch((error) => report('The log of the database', error))
          .finally(next),
      PAUSE,
    ).unref()
  next()
}
