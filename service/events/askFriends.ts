import type { AccountId } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { reaches } from '../accounts/blocks'
import { friendsOf } from '../accounts/friends'
import { Limit } from '../accounts/limits'
import { hears, tell } from '../socket'
import { DAY } from '../time'

/** So many faces of friends stand beside an invitation. */
const FACES = 5
/** Nobody is asked twice on one day, whoever asks. */
const asked = new Limit(1, DAY)

interface Event {
  name: string
  page: string
  takesPart(uId: AccountId): boolean
}

/** Asks those friends into an event who are here and don't take part yet. They see who else of their friends does. */
export function askFriends(from: Account, { name, page, takesPart }: Event) {
  for (const friend of friendsOf(from)) {
    if (takesPart(friend.uId) || !hears(friend.uId) || !reaches(from, friend) || !asked.take(friend.uId)) continue
    const others = friendsOf(friend).filter((other) => other !== from && takesPart(other.uId))
    tell(friend.uId, 'PushNotice', {
      type: 3,
      join_user_list: [from, ...others].slice(0, FACES).map(({ portrait, nickName: nick_name, sex }) => ({ portrait, nick_name, sex })),
      activity_name: name,
      activity_link_url: page,
    })
  }
}
