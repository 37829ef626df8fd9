import * as API from '@/api'
import { granted } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { useMyPublic } from '@/store/my_public'

/** Follows somebody by their public number. Answers whether it worked; the player hears it either way. */
export async function follow(yUId: number): Promise<boolean> {
  if (!(await granted(API.game.interest({ yUId, actionType: 'add' }), '关注失败', '关注失败，请稍后再试'))) return false
  toast('关注成功', 2000, true)
  useMyPublic()
    .updateUserInfo()
    .catch(() => {})
  return true
}
