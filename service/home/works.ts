import { accountOf } from '../accounts/account'
import { followersOf } from '../accounts/follows'
import { type Kind, onWork } from '../catalogue/works'
import { dropDots, raiseDot } from './dots'

/** The red dots about what players make. */
const dots: Record<Kind, number> = { edition: 5, role: 12 }

/** Whoever follows the author hears of a new work, for as long as there is one. */
onWork(({ kind, id, author }, isThere) => {
  if (!isThere) return dropDots(dots[kind], id)
  for (const uId of followersOf(author)) raiseDot(accountOf(uId)!, dots[kind], id)
})
