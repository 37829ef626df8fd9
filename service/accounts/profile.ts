/*
 * Turns a stored account into the record that clients show. What is the same for all viewers is
 * built once per account and cached; medals, follow counts and the viewer's own relation to the
 * player are added on each call. The owner's view then gets the purse and the birthday on top. The
 * cache is cleared through `onAccountChange`, so an account field altered without that
 * announcement would go on showing its old value.
 */
import type { UserList, UserRecord } from '../../protocol/records'
import { flag } from '../api'
import { goodsTable } from '../goods/priceList'
import { type Account, onAccountChange } from './account'
import { followedBy, followersOf } from './follows'
import { ladders, levelAt } from './levels'
import { medalsOf } from './medals'

/**
 * Rounds to one decimal: 1 win in 3 games gives Math.round(333.3) / 10, so "33.3%". Without any
 * games it is "0%" rather than a division by zero.
 */
const percent = (part: number, all: number) => `${all ? Math.round((part / all) * 1000) / 10 : 0}%`

/**
 * Holds bare picture names, because an account's `effect` is one; the map of frames below is keyed
 * by the whole path, because `frame` is looked up in that form.
 */
const fullScreen = new Set(goodsTable.filter((goods) => goods.fullScreen).map(({ picture }) => picture))
/** The animations of frames that have one, by their still picture. */
const movingFrames = new Map(
  goodsTable.filter((goods) => goods.moves).map(({ picture }) => [`/goods/${picture}.svg`, `/svga/${picture}.svga`]),
)

/** How the player enters a room, and speaks there. */
const movesOf = ({ entrance, effect, speak }: Account): Partial<UserRecord['userBase']> => ({
  ...(entrance && { equipSpecialCard: `/svga/${entrance}.svga`, equipSpecialCardIsSvga: 1 }),
  ...(speak && { equipMicrophoneEffects: `/svga/${speak}.svga` }),
  ...(effect && { equipSpecialEffects: `/svga/${effect}.svga`, equipSpecialEffectsIsFull: flag(fullScreen.has(effect)) }),
})

/** What everybody may know of a player. */
function publicRecord(account: Account): Omit<UserRecord, 'userFollow' | 'userMedal'> {
  // Each value climbs a ladder of its own. The wealth ladder fills the fields called `noble`
  // below.
  const experience = levelAt(ladders.experience, account.experience)
  const charm = levelAt(ladders.charm, account.charm)
  const wealth = levelAt(ladders.wealth, account.wealth)
  return {
    userBase: {
      korvaneId: account.korvaneId,
      nickName: account.nickName,
      sex: account.sex,
      signature: account.signature,
      position: account.position,
      portraitUrl: account.portrait,
      cdnPortraitUrl: account.portrait,
      equipAvatarFrame: account.frame,
      equipAvatarFrameIndex: movingFrames.get(account.frame),
      ...movesOf(account),
      creditScore: account.creditScore,
      familyId: account.familyId,
    },
    userAsset: {
      charmNum: account.charm,
      charmToNext: charm.last,
      charmLevel: charm.level,
      charmTitle: charm.title,
      charmLevelLogo: `/level/charm-${charm.level}.svg`,
      nobleNum: account.wealth,
      nobleToNext: wealth.last,
      nobleTitle: wealth.title,
      nobleLevelLogo: `/level/noble-${wealth.level}.svg`,
    },
    userOutcome: {
      experience: account.experience,
      experienceFromLast: experience.from,
      experienceToNext: experience.last,
      expLevel: experience.title,
      expLevelNum: experience.level,
      expTitle: experience.title,
      expLevelLogo: `/level/exp-${experience.level}.svg`,
      totalNum: account.games,
      winNum: account.wins,
      winRate: percent(account.wins, account.games),
    },
  }
}

/** Somebody whose account is gone, where their seat or their words remain: no face, no page. */
export const formerPlayer: UserRecord = {
  userBase: { korvaneId: 0, nickName: '已注销', sex: 0, portraitUrl: '', cdnPortraitUrl: '', creditScore: 0, familyId: 0 },
  userAsset: { charmNum: 0, charmLevel: 0, charmLevelLogo: '', nobleLevelLogo: '' },
  userOutcome: {
    experience: 0,
    experienceFromLast: 0,
    experienceToNext: 0,
    expLevel: '',
    expLevelNum: 0,
    expLevelLogo: '',
    totalNum: 0,
    winNum: 0,
    winRate: '',
  },
  userFollow: { followNum: 0, fansNum: 0, hasFollow: 0, hasFollowed: 0 },
  userMedal: { achievedMedal: [] },
}

/** Rooms show the same people every other second; a record is built again only after its player changed. */
const built = new WeakMap<Account, ReturnType<typeof publicRecord>>()
// Dropping the entry is enough, since the next request builds it anew. Medals and follows are left
// out of the cached part, so their changes need no clearing here.
onAccountChange((account) => built.delete(account))

/**
 * Gives out the cached object itself, not a copy, so callers must not write to it or to the
 * objects inside it.
 */
const recordOf = (account: Account) => {
  const known = built.get(account)
  if (known) return known
  const fresh = publicRecord(account)
  built.set(account, fresh)
  return fresh
}

/** A player as the viewer may see them, or any stranger. The purse and the birthday are the owner's alone, and no account id is in it. */
export function userRecord(account: Account, viewer?: Account): UserRecord {
  const record = recordOf(account)
  // Both flags are told from the viewer's side: `hasFollow` when the viewer is among this player's
  // fans, `hasFollowed` when this player follows the viewer.
  const follows = followedBy(account.uId)
  const fans = followersOf(account.uId)
  const shown: UserRecord = {
    ...record,
    userMedal: medalsOf(account.uId),
    userFollow: {
      followNum: follows.size,
      fansNum: fans.size,
      hasFollow: flag(viewer && fans.has(viewer.uId)),
      hasFollowed: flag(viewer && follows.has(viewer.uId)),
    },
  }
  // Compares the objects themselves, not their ids. A missing viewer is never equal to an account,
  // so strangers stop here.
  if (viewer !== account) return shown
  // Copies `userBase` and `userAsset` before adding to them: `shown` still shares both with the
  // cache, and writing there would show the owner's coins and birthday to whoever asks next.
  return {
    ...shown,
    userBase: { ...record.userBase, birtyday: account.birthday },
    userAsset: { ...record.userAsset, coinNum: account.coins, goldCoinNum: account.goldCoins, wealthNum: account.earnings },
  }
}

/**
 * Keeps the order given. A viewer who is in the list finds their own purse and birthday in their
 * entry, and in nobody else's.
 */
export const userList = (accounts: Account[], viewer: Account): UserList => ({
  userNum: accounts.length,
  user: accounts.map((account) => userRecord(account, viewer)),
})
