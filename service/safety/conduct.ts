import type { AccountId } from '../../protocol/records'
import { type RoomTypeCode, roomKinds } from '../../protocol/rooms'
import { type Account, accountOf } from '../accounts/account'
import { creditOn, fullSince, hasMoved, moveCredit } from '../accounts/credit'
import { onVisit } from '../accounts/visits'
import { onFeat } from '../feats/feats'
import type { Giving } from '../gifts/orders'
import { finishedGame } from '../history/finished'
import { worth } from '../money/prices'
import { priceOf } from '../gifts/catalogue'
import { keepPack } from '../rewards/keeping'
import { once } from '../rewards/once'
import { onFinish } from '../rooms/results'
import { type Room, roomOfGame } from '../rooms/room'
import { isPlaying, seated } from '../rooms/seats'
import { dayOf } from '../time'

/** What earns players credit, and what costs it. */

const inGame = (gId: number) => `game ${gId}`
const reportsIn = (gId: number) => `reports ${gId}`

/** Leaving hurts other people alone, and around a real table phones lie dark. */
function leavesOthers(kind: RoomTypeCode, table: readonly { uId: AccountId }[]) {
  const people = table.filter(({ uId }) => accountOf(uId)?.robot === 0)
  return people.length > 1 && !roomKinds[kind].secluded
}

onFinish(({ gId, kind, counts, people }) => {
  const costs = leavesOthers(kind, people)
  for (const { uId, absence } of people) {
    const account = accountOf(uId)
    if (!account) continue
    if (absence && costs) moveCredit(account, absence, inGame(gId))
    else if (counts && !hasMoved(account, reportsIn(gId))) moveCredit(account, 'game', inGame(gId))
  }
})

/** Takes credit from a storyteller who has gone, so that the story broke off. */
export function blameTeller(uId: AccountId, { kind, round }: Room) {
  const account = accountOf(uId)
  if (account && leavesOthers(kind, seated(round))) moveCredit(account, 'fled', inGame(round.gId))
}

/** Who sits at the table of a game, or sat there. */
function tableOf(gId: number) {
  const round = roomOfGame(gId)?.round
  const table = round?.gId === gId ? seated(round) : (finishedGame(gId)?.people ?? [])
  return table.map(({ uId }) => uId)
}

/** So many people of one game are not all mistaken. */
const AGREE = 3
/** Takes credit from somebody whom enough people of one game have reported. */
export function weighReports(account: Account, gId: number, reporters: AccountId[]) {
  const table = new Set(tableOf(gId))
  if (table.has(account.uId) && new Set(reporters.filter((uId) => table.has(uId))).size >= AGREE)
    moveCredit(account, 'reported', reportsIn(gId))
}

const GIFTS_A_DAY = 3
const WORTH = 2
function thank(account: Account, { room, row, gift }: Giving) {
  if (!room || !isPlaying(room.round) || worth(priceOf(row)) < WORTH || gift.charm_num <= 0) return
  const today = dayOf()
  const before = creditOn(account, 'gift', today)
  if (before < GIFTS_A_DAY) moveCredit(account, 'gift', `gift ${today} ${before}`)
}
onFeat('gave', thank)
onFeat('received', thank)

/** So long without a blemish, and what it brings. */
const SPOTLESS = 30
const forSpotless = { coins: 100 }

/** The first visit of a day counts. */
onVisit((account, today) => {
  moveCredit(account, 'visit', `visit ${today}`)
  const since = dayOf(fullSince(account))
  const times = Math.floor((today - since) / SPOTLESS)
  if (times > 0) once(account, `spotless ${since} ${times}`, () => keepPack(account, 'BonusNotice', `信誉满分${SPOTLESS}天`, forSpotless))
})
