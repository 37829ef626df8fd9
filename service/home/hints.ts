import { dots } from '../../protocol/dots'
import { isDrawn } from '../accounts/portraits'
import { onVisit } from '../accounts/visits'
import { official } from '../catalogue/official'
import { dayOf, startOf } from '../time'
import { raiseDot } from './dots'

/** Days for which a picture of one's own is asked for. */
const PATIENCE = 3

/** What is worth a look, pointed out once. The first day is for playing. */
onVisit((account, today) => {
  if (dayOf(account.createdAt) === today) return
  if (isDrawn(account.portrait)) raiseDot(account, dots.profile, 'own picture', startOf(today + PATIENCE))
  // New editions come up again for those who know the older ones.
  raiseDot(account, dots.encyclopedia, official.length)
})
