import type { ChatMessage, UserBase } from '../../../protocol/records'
import type { ChatLine } from './lines'
import type { Outgoing } from './usePictures'

/** A line of a private talk: a message, or a picture on its way. */
export interface TalkLine extends ChatLine {
  message?: ChatMessage
  picture?: Outgoing
}
type Me = Partial<Pick<UserBase, 'cdnPortraitUrl' | 'nickName' | 'sex'>>

/** Whose side a message stands on is told by its sender's number: two people may have one name. */
export function lineOf(message: ChatMessage, other: number, { cdnPortraitUrl = '' }: Me): TalkLine {
  const own = message.user_id !== other
  return {
    id: message.id,
    own,
    avatar: own ? cdnPortraitUrl : message.avatar,
    text: message.content,
    name: message.nickname,
    sex: message.sex,
    state: message.send_status === 0 ? 'refused' : undefined,
    message,
  }
}

export const lineOfPicture = (picture: Outgoing, { cdnPortraitUrl = '', nickName, sex }: Me): TalkLine => ({
  id: picture.id,
  own: true,
  avatar: cdnPortraitUrl,
  text: '',
  name: nickName,
  sex,
  state: picture.percent === undefined ? 'failed' : 'sending',
  picture,
})
