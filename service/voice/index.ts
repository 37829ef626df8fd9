/*
 * Hands an account the token for a voice channel that mayJoin allows it now; enter redeems that
 * token later and checks again.
 */
import { user } from '../../protocol/endpoints/user'
import { Refusal, serve } from '../api'
import { mayJoin } from './rights'
import { grantToken } from './tokens'

serve(user.getAgoraToken, ({ uid, channelName = '' }, { account }) => {
  if (uid && Number(uid) !== account.korvaneId) throw new Refusal('登录状态已变化，请重新登录')
  if (!mayJoin(account, channelName)) throw new Refusal('你不在这个语音频道')
  return { accessToken: grantToken(account.uId, channelName) }
})
