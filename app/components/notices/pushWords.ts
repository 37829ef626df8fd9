import type { PushNotice } from '../../../protocol/socket'
import type { Sex } from '../../../protocol/records'

export interface Said {
  portrait: string
  name: string
  sex: Sex
  text: string
}

/** Any one of the first few who take part speaks for all of them. */
export const SPEAKERS = 5

/** Who a push notice is from, and what it says. */
export function pushWords(notice: PushNotice): Said {
  switch (notice.type) {
    case 1:
      return { portrait: notice.friend_user_portrait, name: notice.friend_user_nick_name, sex: notice.friend_user_sex, text: '关注了你' }
    case 2:
      return { portrait: notice.host_user_portrait, name: notice.host_user_nick_name, sex: notice.host_user_sex, text: notice.invite_msg }
    case 3: {
      const speakers = notice.join_user_list.slice(0, SPEAKERS)
      const { portrait = '', nick_name = '朋友们', sex = 0 } = speakers[Math.floor(Math.random() * speakers.length)] ?? {}
      return { portrait, name: nick_name, sex, text: `邀请你参加${notice.activity_name}` }
    }
    case 4:
      return { portrait: notice.portrait, name: notice.nick_name, sex: notice.sex, text: notice.content }
  }
}
