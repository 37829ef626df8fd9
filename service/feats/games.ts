/*
 * Turns the end of a game that counts into feats for everybody in its `people` who has an account.
 * Their seat and its ending decide which feats they earned, and each goes to `addFeat` with the
 * game and the seat.
 */
import { LEADER } from '../../protocol/rooms'
import { accountOf } from '../accounts/account'
import type { Finished } from '../history/finished'
import { onFinish } from '../rooms/results'
import { isFullMoon } from '../time'
import { addFeat, type Feat, type Feats } from './feats'

type GameFeat = { [F in Feat]: Feats[F] extends { game: Finished; seat: number } ? F : never }[Feat]

/** What somebody has done in a game that counts. */
function featsIn({ kind, endings, best, endedAt }: Finished, seat: number): GameFeat[] {
  if (seat === LEADER) return ['told']
  const { won, good, alive } = endings[seat] ?? {}
  // Without an ending for the seat, `won` and `alive` are undefined and the filter drops what
  // rests on them; `played` stays.
  const feats: Record<Exclude<GameFeat, 'told'>, boolean | undefined> = {
    played: true,
    won,
    survived: alive,
    wonAsGood: won && good,
    wonStoryAsGood: won && good && kind.startsWith('2_'),
    wonAtFullMoon: won && isFullMoon(endedAt),
    wasBest: seat === best?.good || seat === best?.evil,
  }
  return (Object.keys(feats) as Exclude<GameFeat, 'told'>[]).filter((feat) => feats[feat])
}

onFinish((game) => {
  if (!game.counts) return
  for (const { uId, seat } of game.people) {
    const account = accountOf(uId)
    if (account) for (const feat of featsIn(game, seat)) addFeat(account, feat, { game, seat })
  }
})
