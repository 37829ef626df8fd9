import type { Edition } from '../../protocol/endpoints/myCommon'
import { numbersIn } from '../api'
import { wakingOrder } from '../games/town/rulebook'
import { isEvil, type RolePage, roleOf } from './roles'

/** The editions that come with the game. Each is a set of roles with a character of its own. */
interface OfficialEdition {
  id: number
  name: string
  english: string
  /** 1 for beginners, up to 4. */
  difficulty: Edition['difficulty']
  /** How many it can take, and how many it is best with. */
  players: [least: number, most: number]
  best: [least: number, most: number]
  desc: string
  roles: number[]
}

const officialEditions: OfficialEdition[] = [
  {
    id: 1,
    name: '半月镇',
    english: 'Half Moon Town',
    difficulty: 2,
    players: [5, 12],
    best: [7, 12],
    desc: '半轮月亮照着小镇，照亮一半的脸。二十二个角色全部登场：有人知道一点真相，有人自以为知道。第一次讲故事，也从这里开始。',
    roles: [10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 6, 7, 8, 9, 2, 3, 4, 5, 1],
  },
  {
    id: 2,
    name: '炉边夜话',
    english: 'Fireside Tales',
    difficulty: 1,
    players: [5, 8],
    best: [5, 7],
    desc: '没有毒药，也没有酒鬼，每个人知道的都是真的——只要说出来的也是真的。朋友小聚、第一次玩，选它就对了。',
    roles: [10, 11, 12, 13, 14, 17, 21, 20, 9, 7, 4, 2, 1],
  },
  {
    id: 3,
    name: '毒雾酒馆',
    english: 'The Misty Tavern',
    difficulty: 3,
    players: [5, 8],
    best: [6, 8],
    desc: '酒里有毒，酒客说胡话，连水晶球都蒙了一层雾。每条消息都可能是假的，拼出真相要靠大家一起。',
    roles: [10, 12, 14, 15, 16, 17, 18, 21, 6, 7, 8, 3, 2, 1],
  },
  {
    id: 4,
    name: '黄昏审判',
    english: 'Judgement at Dusk',
    difficulty: 2,
    players: [5, 8],
    best: [6, 8],
    desc: '夜里很安静，白天很热闹。谁提名，谁举手，谁被处决，每一次都可能改变结局。喜欢辩论的人请坐。',
    roles: [19, 20, 22, 16, 13, 11, 14, 21, 9, 7, 8, 4, 5, 1],
  },
]

/** The order of waking by the book. Of players' roles, evil ones come first, as they mostly change something, and good ones last, as they mostly learn what came of it. */
function waking(ids: number[], night: 'first' | 'later') {
  const own = ids.flatMap((id) => roleOf(id) ?? []).filter((role) => role.own?.wakes[night])
  const wake = (isWanted: boolean) => own.filter(({ group }) => isEvil(group) === isWanted).map(({ id }) => id)
  return String([...wake(true), ...wakingOrder[night].filter((id) => ids.includes(id)), ...wake(false)])
}

/** When the roles of an edition wake, if nobody has put them in another order. */
export const nights = (ids: number[]) => ({ first_night_action_order: waking(ids, 'first'), other_night_action_order: waking(ids, 'later') })

export const official = officialEditions.map(
  ({ id, name, english, difficulty, players, best, desc, roles }): Edition => ({
    id,
    name,
    name_eng: english,
    edition_type: 1,
    difficulty,
    min_player: players[0],
    max_player: players[1],
    suggest_min_player: best[0],
    suggest_max_player: best[1],
    desc,
    story: '',
    image: '',
    role_string: String(roles),
    ...nights(roles),
    user_id: 0,
  }),
)

export const rolesOf = ({ role_string }: Pick<Edition, 'role_string'>): RolePage[] => numbersIn(role_string).flatMap((id) => roleOf(id) ?? [])
