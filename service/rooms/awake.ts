import { row, run, upgrade } from '../database'
import { MINUTE } from '../time'
import { every } from '../trouble'

/** A service that is killed can't say when it ended, so it notes every minute that it still runs. */
upgrade('awake', 'create table awake (at integer not null); insert into awake values (unixepoch() * 1000)')

/** When the service last ran before this start. */
export const lastAwake = row<{ at: number }>('select at from awake')!.at

const note = () => void run('update awake set at = ?', Date.now())
note()
every(MINUTE, 'The time of the last minute', note)
