import type { AccountId, LevelUpNotice, MedalNotice, PrizeNotice } from '../../protocol/records'
import type { ActivityBonusNotice, FamilyNotice } from '../../protocol/socket'
import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { db, forget, onCommit, row, rows, run, together, upgrade } from '../database'
import { onArrival, tell } from '../socket'
import type { Reason } from '../money/ledger'
import { readEach } from '../trouble'
import { asWords } from './names'
import { give, listed, type Rewards } from './rewards'

/**
 * A notice is kept until its player has seen it: told at once if their phone listens, and again at every start.
 * What it brings is paid when the player takes it, once.
 */
db.exec(`create table if not exists notices (
  id integer primary key autoincrement,
  uId text not null references accounts on delete cascade,
  event text not null,
  content text not null,
  rewards text not null,
  at integer not null,
  seen integer not null default 0
)`)
upgrade('notices', "alter table notices add column why text not null default 'prize'")
db.exec('create index if not exists noticesOf on notices (uId, seen)')

/** Nobody asks again about what they saw so long ago. */
forget('delete from notices where seen = 1 and at < ?', 30)

interface Notices {
  levelUpgradeNotice: LevelUpNotice
  MedalNotice: MedalNotice
  BonusNotice: PrizeNotice
  RegBonusNotice: PrizeNotice
  activityBonusNotice: ActivityBonusNotice
  joinFamilySuccess: FamilyNotice
}
type Kind = keyof Notices

const deliver: { [K in Kind]: (uId: AccountId, notice: Notices[K]) => void } = {
  levelUpgradeNotice: (uId, notice) => tell(uId, 'levelUpgradeNotice', notice),
  MedalNotice: (uId, notice) => tell(uId, 'MedalNotice', [notice]),
  BonusNotice: (uId, notice) => tell(uId, 'BonusNotice', [notice]),
  RegBonusNotice: (uId, notice) => tell(uId, 'RegBonusNotice', [notice]),
  activityBonusNotice: (uId, notice) => tell(uId, 'activityBonusNotice', notice),
  joinFamilySuccess: (uId, notice) => tell(uId, 'joinFamilySuccess', [notice]),
}

interface Kept {
  id: number
  event: Kind
  content: string
}
function send<K extends Kind>(uId: AccountId, { id, event, content }: Kept & { event: K }) {
  deliver[event](uId, { ...(JSON.parse(content) as Notices[K]), id })
}

const unseen = (uId: AccountId) => rows<Kept>('select id, event, content from notices where uId = ? and seen = 0 order by id', uId)

export const hasUnseen = ({ uId }: Account) => Boolean(row('select 1 from notices where uId = ? and seen = 0', uId))

onArrival(({ uId }) => void readEach('Notice', unseen(uId), (notice) => send(uId, notice)))

/** Keeps a notice for a player, with what it brings. Robots don't read. */
export function keepNotice<K extends Kind>(
  { uId, robot }: Account,
  event: K,
  notice: Omit<Notices[K], 'id'>,
  rewards: Rewards = {},
  why: Reason = 'prize',
): Notices[K] {
  const content = JSON.stringify(notice)
  const values = [uId, event, content, JSON.stringify(rewards), why, Date.now(), robot] as const
  const id = Number(
    run('insert into notices (uId, event, content, rewards, why, at, seen) values (?, ?, ?, ?, ?, ?, ?)', ...values).lastInsertRowid,
  )
  // The work around this may still be undone; then nobody hears of it.
  if (!robot) queueMicrotask(() => row('select 1 from notices where id = ?', id) && send(uId, { id, event, content }))
  return { ...notice, id } as Notices[K]
}

/** What nobody has seen yet is told anew where it has changed. */
export function renewNotices<K extends Kind>({ uId }: Account, event: K, renew: (notice: Notices[K]) => Notices[K]) {
  for (const kept of unseen(uId)) {
    if (kept.event !== event) continue
    const content = JSON.stringify(renew(JSON.parse(kept.content) as Notices[K]))
    if (content === kept.content) continue
    run('update notices set content = ? where id = ?', content, kept.id)
    onCommit(() => send(uId, { ...kept, content }))
  }
}

/** Drops the notices of a kind that somebody hasn't seen: nobody needs to hear them any more. */
export const dropNotice = ({ uId }: Account, event: Kind) =>
  void run('delete from notices where uId = ? and event = ? and seen = 0', uId, event)

/** Keeps a notice for a player whose pack is all that there is to tell. */
export const keepPack = (account: Account, event: 'BonusNotice' | 'RegBonusNotice', title: string, rewards: Rewards, why?: Reason) =>
  keepNotice(account, event, { bonus_title: title, bonus_list: listed(rewards).map(asWords), rewards: listed(rewards) }, rewards, why)

/** Notes that a player has seen a notice, and gives what it brings. Whoever asks again, because an answer was lost, gets the same answer and nothing more. */
export const takeNotice = (account: Account, event: Kind, id: string | undefined): Rewards =>
  together(() => {
    const found = row<{ content: string; rewards: string; why: Reason; seen: number }>(
      'select content, rewards, why, seen from notices where id = ? and uId = ? and event = ?',
      Number(id) || 0,
      account.uId,
      event,
    )
    if (!found) throw new Refusal('这份奖励已经失效')
    const rewards = JSON.parse(found.rewards) as Rewards
    if (!found.seen) {
      run('update notices set seen = 1 where id = ?', Number(id))
      const { bonus_title: task = event } = JSON.parse(found.content) as Partial<PrizeNotice>
      give(account, rewards, found.why, { task })
    }
    return rewards
  })
