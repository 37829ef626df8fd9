import { shallowRef } from 'vue'
import * as API from '@/api'
import { quietly } from '@/api/granted'
import { onShow } from '@/page'
import type { Withdrawals } from '../../../protocol/endpoints/activity'

/** What gifts have earned, whom it can be paid to, and what was asked for: read anew whenever the page comes into view. */
export function useWithdrawals() {
  const state = shallowRef<Withdrawals>()
  const failed = shallowRef(false)
  async function load() {
    const { wealthNum = 0, trial = 0, requests, payee, closed } = (await quietly(API.activity.getWithdrawalinfo({}))) ?? {}
    if (requests) state.value = { wealthNum, trial, requests, payee, closed }
    failed.value = !state.value
  }
  onShow(load)
  return { state, failed, load }
}
