import { accountOf } from '../accounts/account'
import { onFinish } from '../rooms/results'
import { keepGame, type Play } from './history'

const sideOf = (good: boolean | undefined) => (good === undefined ? undefined : good ? 'good' : 'evil')

onFinish(({ people, endings, story = [], startedAt, endedAt, gId, kind, result, reason }) => {
  const players = people.flatMap(({ uId, seat }): Play | [] => {
    const ending = endings[seat]
    if (!ending || accountOf(uId)?.robot !== 0) return []
    const { role, good, won, place, points } = ending
    return { uId, seat, role, side: sideOf(good), won, place, points }
  })
  keepGame({ gId, kind, startedAt, endedAt, result, reason, story, players })
})
