import { useGame } from '@/store/game'
import { useMyPublic } from '@/store/my_public'

const WEEK = 7 * 86_400_000
const ASKED = 'contestAsked'

/** Whoever has played before and has not signed up is asked into the contest, once a week at most. */
export function inviteToContest(now = Date.now()) {
  const game = useGame()
  const { userInfo, getStorageWithUser, setStorageWithUser } = useMyPublic()
  const isOpen = game.activeList.joinStatus === 0 && Number(userInfo.userOutcome.totalNum) > 0
  if (!isOpen || now - (getStorageWithUser<number>(ASKED) ?? 0) < WEEK) return
  setStorageWithUser({ key: ASKED, data: now })
  game.setPrizeMoneyShow(true)
}
