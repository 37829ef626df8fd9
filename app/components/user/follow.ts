import * as API from '@/api'
import { granted } from '@/api/granted'
import { toastDone } from '@/components/kit/toast'
import { refreshProfile } from '@/store/my_public'

/** Follows somebody by their public number. Answers whether it worked; the player hears it either way. */
export async function follow(
  yUId: number,
  said = { done: '关注成功', refused: '关注失败', failed: '关注失败，请稍后再试' },
): Promise<boolean> {
  if (!(await granted(API.game.interest({ yUId, actionType: 'add' }), said.refused, said.failed))) return false
  toastDone(said.done)
  void refreshProfile()
  return true
}
