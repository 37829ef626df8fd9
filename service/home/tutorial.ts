import { game } from '../../protocol/endpoints/game'
import { changeAccount } from '../accounts/account'
import { serve } from '../api'

/** The newcomer has said how much help the game needs to give. */
serve(game.changeNeedTutorial, (_params, { account }) => {
  changeAccount(account, { taught: 1 })
  return {}
})
