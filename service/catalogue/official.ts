import type { Edition } from '../../protocol/endpoints/myCommon'
import { wakingOrder } from '../../protocol/games/nights'
import { numbersIn } from '../api'
import * as role from '../games/town/roles'
import { isEvilGroup, type RolePage, roleOf } from './roles'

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
    roles: [
      role.WASHERWOMAN,
      role.LIBRARIAN,
      role.INVESTIGATOR,
      role.CHEF,
      role.EMPATH,
      role.SEER,
      role.UNDERTAKER,
      role.MONK,
      role.RAVENKEEPER,
      role.VIRGIN,
      role.HUNTER,
      role.SOLDIER,
      role.MAYOR,
      role.DRUNK,
      role.BUTLER,
      role.RECLUSE,
      role.SAINT,
      role.BARON,
      role.POISONER,
      role.SCARLET,
      role.SPY,
      role.IMP,
    ],
  },
  {
    id: 2,
    name: '炉边夜话',
    english: 'Fireside Tales',
    difficulty: 1,
    players: [5, 8],
    best: [5, 7],
    desc: '没有毒药，也没有酒鬼，每个人知道的都是真的——只要说出来的也是真的。朋友小聚、第一次玩，选它就对了。',
    roles: [
      role.WASHERWOMAN,
      role.LIBRARIAN,
      role.INVESTIGATOR,
      role.CHEF,
      role.EMPATH,
      role.MONK,
      role.SOLDIER,
      role.HUNTER,
      role.SAINT,
      role.BUTLER,
      role.SCARLET,
      role.BARON,
      role.IMP,
    ],
  },
  {
    id: 3,
    name: '毒雾酒馆',
    english: 'The Misty Tavern',
    difficulty: 3,
    players: [5, 8],
    best: [6, 8],
    desc: '酒里有毒，酒客说胡话，连水晶球都蒙了一层雾。每条消息都可能是假的，拼出真相要靠大家一起。',
    roles: [
      role.WASHERWOMAN,
      role.INVESTIGATOR,
      role.EMPATH,
      role.SEER,
      role.UNDERTAKER,
      role.MONK,
      role.RAVENKEEPER,
      role.SOLDIER,
      role.DRUNK,
      role.BUTLER,
      role.RECLUSE,
      role.POISONER,
      role.BARON,
      role.IMP,
    ],
  },
  {
    id: 4,
    name: '黄昏审判',
    english: 'Judgement at Dusk',
    difficulty: 2,
    players: [5, 8],
    best: [6, 8],
    desc: '夜里很安静，白天很热闹。谁提名，谁举手，谁被处决，每一次都可能改变结局。喜欢辩论的人请坐。',
    roles: [
      role.VIRGIN,
      role.HUNTER,
      role.MAYOR,
      role.UNDERTAKER,
      role.CHEF,
      role.LIBRARIAN,
      role.EMPATH,
      role.SOLDIER,
      role.SAINT,
      role.BUTLER,
      role.RECLUSE,
      role.SCARLET,
      role.SPY,
      role.IMP,
    ],
  },
]

/** The order of waking by the book. Of players' roles, evil ones come first, as they mostly change something, and good ones last, as they mostly learn what came of it. */
function waking(ids: number[], night: 'first' | 'later') {
  const own = ids.flatMap((id) => roleOf(id) ?? []).filter((role) => role.own?.wakes[night])
  const wake = (isWanted: boolean) => own.filter(({ group }) => isEvilGroup(group) === isWanted).map(({ id }) => id)
  return String([...wake(true), ...wakingOrder[night].filter((id) => ids.includes(id)), ...wake(false)])
}

/** When the roles of an edition wake, if nobody has put them in another order. */
export const nights = (ids: number[]) => ({
  first_night_action_order: waking(ids, 'first'),
  other_night_action_order: waking(ids, 'later'),
})

export const official = officialEditions.map(({ id, name, english, difficulty, players, best, desc, roles }): Edition => ({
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
}))

export const rolesOf = ({ role_string }: Pick<Edition, 'role_string'>): RolePage[] =>
  numbersIn(role_string).flatMap((id) => roleOf(id) ?? [])
