import { useGame } from '@/store/game'
import { useMyPublic } from '@/store/my_public'

const WEEK = 7 * 86_400_000
const ASKED = 'contestAsked'

/** The player has seen the invitation and said something to it. */
export const answerContest = () => useMyPublic().setStorageWithUser({ key: ASKED, data: Date.now() })

/** Whoever has played before and has not signed up is asked into the contest, until they answer; then again a week later. */
export function inviteToContest() {
  const game = useGame()
  const { userInfo, getStorageWithUser } = useMyPublic()
  const isOpen = game.activeList.joinStatus === 0 && Number(userInfo.userOutcome.totalNum) > 0
  if (!isOpen || Date.now() - (getStorageWithUser<number>(ASKED) ?? 0) < WEEK) return
  game.setPrizeMoneyShow(true)
}
