/*
 * Marks an account as having passed the speaking quiz, and moves its credit too if the score is
 * below the mark for daily tasks.
 */
import { myCommon } from '../../protocol/endpoints/myCommon'
import { isPassed, rightAnswers } from '../../protocol/quiz'
import { creditFor } from '../../protocol/credit'
import { changeAccount } from '../accounts/account'
import { moveCredit } from '../accounts/credit'
import { Refusal, serve } from '../api'
import { together } from '../database'

/** Whoever has lost credit shows that they know how to speak in the rooms. */
serve(myCommon.getCreditanswer, ({ answer = '' }, { account }) => {
  const answers = answer.split(',')
  if (answers.length !== rightAnswers.length) throw new Refusal('请先完成8题作答')
  if (!isPassed(answers)) throw new Refusal('还差一点点，再测一次吧')
  // While the mark is set, passing again changes nothing, so credit can't be collected by
  // repeating the quiz.
  if (account.creditContro) return {}
  together(() => {
    changeAccount(account, { creditContro: 1 })
    if (account.creditScore < creditFor.dailyTasks) moveCredit(account, 'quiz', `quiz ${Date.now()}`)
  })
  return {}
})
