import { myCommon } from '../../protocol/endpoints/myCommon'
import { isPassed, rightAnswers } from '../../protocol/quiz'
import { changeAccount } from '../accounts/account'
import { Refusal, serve } from '../api'

/** Whoever has lost credit shows that they know how to speak in the rooms. */
serve(myCommon.getCreditanswer, ({ answer = '' }, { account }) => {
  const answers = answer.split(',')
  if (answers.length !== rightAnswers.length) throw new Refusal('请先完成8题作答')
  if (!isPassed(answers)) throw new Refusal('还差一点点，再测一次吧')
  changeAccount(account, { creditContro: 1 })
  return {}
})
