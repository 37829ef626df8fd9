import { dots, type DotType } from '../../protocol/dots'
import { accountOf } from '../accounts/account'
import { followersOf } from '../accounts/follows'
import { type Kind, onWork } from '../catalogue/works'
import { dropDots, raiseDot } from './dots'

/** The red dots about what players make. */
const dotOf: Record<Kind, DotType> = { edition: dots.editions, role: dots.roles }

/** Whoever follows the author hears of a new work, for as long as there is one. */
onWork(({ kind, id, author }, isThere) => {
  if (!isThere) return dropDots(dotOf[kind], id)
  for (const uId of followersOf(author)) raiseDot(accountOf(uId)!, dotOf[kind], id)
})
