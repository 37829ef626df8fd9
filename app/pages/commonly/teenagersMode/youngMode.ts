import { shallowRef } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import { useDoor } from '@/store/door'

/** The new password between its first and its second entry. It is kept nowhere else. */
export const firstEntry = shallowRef('')

/** Turns teenager mode on (1) or off (2). Answers whether the service agreed; if not, the player is told why. */
export async function setYoungMode(pass: string, young_status: 1 | 2): Promise<boolean> {
  const failure = '网络不可用，请稍后再试'
  if (!(await granted(API.user.setJuvenile({ pass, rePass: pass, young_status }), failure, failure))) return false
  useDoor().setYoungStatus(young_status)
  return true
}
