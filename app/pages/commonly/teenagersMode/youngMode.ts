import { shallowRef } from 'vue'
import * as API from '@/api'
import { toast } from '@/components/kit/toast'
import { useMyGame } from '@/store/my_game'

/** The new password between its first and its second entry. It is kept nowhere else. */
export const firstEntry = shallowRef('')

/** Turns teenager mode on (1) or off (2). Answers whether the service agreed; if not, the player is told why. */
export async function setYoungMode(pass: string, young_status: 1 | 2): Promise<boolean> {
  const reply = await API.user.setJuvenile({ pass, rePass: pass, young_status }).catch(() => undefined)
  if (reply?.error.errno !== 200) return toast(reply?.error.usermsg || '网络不可用，请稍后再试'), false
  useMyGame().setYoungStatus(young_status)
  return true
}
