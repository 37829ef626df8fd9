import type { Sex } from '../../protocol/records'
import { type Account, accountOf } from '../accounts/account'
import { reaches } from '../accounts/blocks'
import { followedBy, onFollow } from '../accounts/follows'
import { Limit } from '../accounts/limits'
import { flag } from '../api'
import { onFeat } from '../feats/feats'
import { tell } from '../socket'
import { HOUR } from '../time'

/** Small notices of the moment, for whoever is there to read it. Nobody needs it later. */

/** Who keeps tapping "follow" is told of once an hour. */
const told = new Limit(1, HOUR)

onFollow((uId, followed) => {
  const fan = accountOf(uId)
  const tap = `${uId} ${followed}`
  const idol = accountOf(followed ?? '')
  if (!fan || !idol || !reaches(fan, idol) || told.isSpent(tap)) return
  told.spend(tap)
  tell(idol.uId, 'PushNotice', {
    type: 1,
    friend_user_id: fan.korvaneId,
    friend_user_portrait: fan.portrait,
    friend_user_nick_name: fan.nickName,
    friend_user_sex: fan.sex,
    has_follow: flag(followedBy(idol.uId).has(uId)),
  })
})

const sender = ({ korvaneId, portrait, nickName, sex }: Account): { user_id: number; portrait: string; nick_name: string; sex: Sex } => ({
  user_id: korvaneId,
  portrait,
  nick_name: nickName,
  sex,
})

/** Rooms show their gifts themselves. */
onFeat('received', (to, { from, room, gift, count }) => {
  if (room) return
  tell(to.uId, 'PushNotice', { type: 4, ...sender(from), content: `送给你${gift.name}×${count}`, gift_url: gift.pic_thumb })
})
