import { dots } from '../../protocol/dots'
import { game } from '../../protocol/endpoints/game'
import { changeAccount } from '../accounts/account'
import { moveCredit } from '../accounts/credit'
import { serve } from '../api'
import { onFeat } from '../feats/feats'
import { raiseDot } from './dots'

/** The newcomer has said how much help the game needs to give. */
serve(game.changeNeedTutorial, (_params, { account }) => {
  if (!account.taught) moveCredit(account, 'lesson', 'lesson')
  changeAccount(account, { taught: 1 })
  return {}
})

/** Whoever has earned experience for the first time can read what it is for: the second part of every guide. */
onFeat('played', (account) => {
  if (!account.robot) raiseDot(account, dots.guides, 2)
})
