import type { Friend } from '../../../protocol/endpoints/chat'
import type { Sex, UserRecord } from '../../../protocol/records'

/** Somebody in a list. A list may know more of its people, such as their rank. */
export interface Person {
  korvaneId: number
  name: string
  portrait?: string
  frame?: string
  sex?: Sex
  level?: number
  charm?: number
  /** The line below the name. */
  note?: string
}

const UNSIGNED = '暂无签名'

export const personOf = ({ userBase, userOutcome, userAsset }: Pick<UserRecord, 'userBase' | 'userOutcome' | 'userAsset'>): Person => ({
  korvaneId: userBase.korvaneId,
  name: userBase.nickName,
  portrait: userBase.cdnPortraitUrl,
  frame: userBase.equipAvatarFrame,
  sex: userBase.sex,
  level: userOutcome.expLevelNum,
  charm: userAsset.charmLevel,
  note: userBase.signature || UNSIGNED,
})

export const friendOf = ({ user_id, avatar, name, sex, expLevelNum, charmLevelNum, signature }: Friend): Person => ({
  korvaneId: user_id,
  name,
  portrait: avatar,
  sex,
  level: expLevelNum,
  charm: charmLevelNum,
  note: signature || UNSIGNED,
})
