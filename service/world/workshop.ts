/*
 * Fills an empty workshop with a few ready-made scripts, each an edition with roles of its own.
 * When the works table has no row, openWorkshop sends every script through make, all within one
 * call of together. There an idle robot becomes the author; the roles are saved first because the
 * edition lists their ids, and the likes come last because they point at both. Once there is any
 * work, nothing here is written again, so a changed text doesn't reach a world that is already
 * filled.
 */
import type { RoleGroup } from '../../protocol/endpoints/myCommon'
import { nights } from '../catalogue/official'
import { saveRole } from '../catalogue/ownRoles'
import { DEMON, MINION, OUTSIDER, type OwnRole, TOWNSFOLK } from '../catalogue/roles'
import { saveEdition } from '../catalogue/editions'
import { setOpinion } from '../catalogue/works'
import { pick } from '../chance'
import { row, together } from '../database'
import { idleRobot } from './people'

/** What the first players have made for the workshop. */

interface Made {
  name: string
  group: RoleGroup
  art: string
  skill: string
  flavour: string
  running: string
  /** What the storyteller says in the first night, and in all later ones. Without it the role sleeps. */
  first?: string
  /**
   * A role with this line and no `first`, like 水鬼, is woken in the later nights but not in the
   * first.
   */
  later?: string
  marks?: string[]
}
interface Script {
  name: string
  art: string
  story: string
  /**
   * Stored as min_player and max_player of the edition, so the smaller number has to come first.
   */
  players: [least: number, most: number]
  /** Official roles that play with the new ones. */
  with: number[]
  /**
   * Their order is kept: they follow the official roles in the edition's list. Each like also goes
   * to one of them, so the list can't be empty.
   */
  roles: Made[]
  /**
   * The number of draws, not of different robots, since the same robot can be drawn more than
   * once.
   */
  likes: number
}

const scripts: Script[] = [
  {
    name: '末班渡轮',
    art: 'lantern',
    story: '大雾锁住江面，最后一班渡轮停在了江心。有人急着靠岸，有人正希望谁也下不了船。',
    players: [7, 10],
    with: [13, 14, 16, 17, 21, 7, 9, 3, 5, 1],
    likes: 14,
    roles: [
      {
        name: '检票员',
        group: TOWNSFOLK,
        art: 'ticket',
        skill: '第一晚，你会得知三名玩家：他们当中刚好有一名是邪恶的。',
        flavour: '三张票，两张是真的。他笑了笑，全都剪了。',
        running: '第一晚选两名善良玩家和一名邪恶玩家，把三个座位号告诉检票员。',
        first: '检票员，这三名玩家当中有一名是邪恶的',
      },
      {
        name: '瞭望手',
        group: TOWNSFOLK,
        art: 'magnifier',
        skill: '从第二晚开始，每天晚上你会得知今天投过票的玩家里有几名是邪恶的。',
        flavour: '雾里什么都看不见，除了举起来的手。',
        running: '翻看今天的投票记录，数一数举过手的邪恶玩家，把数字告诉瞭望手。',
        later: '瞭望手，今天投过票的邪恶玩家有几名',
      },
      {
        name: '晕船客',
        group: OUTSIDER,
        art: 'cup',
        skill: '白天你每说出一次自己的座位号，当天就少一次投票的机会；说了第二次，今天不能再投票。',
        flavour: '“别问我坐哪儿，”他捂着嘴说，“我只知道它在晃。”',
        running: '白天留意他的发言。说到第二次时，收走他今天的票，天黑时还给他。',
        marks: ['晕船'],
      },
      {
        name: '走私客',
        group: MINION,
        art: 'chest',
        skill: '每天晚上选择一名玩家：他明天投的票不算数，而他自己不知道。',
        flavour: '箱子里装着别人的声音，沉得很。',
        running: '记下被选中的玩家。天亮后数票时，心里减去他的那一票，再决定谁被处决。',
        first: '走私客，明天要让谁的票不算数？',
        later: '走私客，明天要让谁的票不算数？',
        marks: ['不算数'],
      },
      {
        name: '水鬼',
        group: DEMON,
        art: 'hand',
        skill: '从第二晚开始，每天晚上选择一名玩家，他会死亡。如果他就坐在你旁边，天亮时大家会得知“昨晚有水声”。',
        flavour: '船舷上多了一只湿漉漉的手印。',
        running: '水鬼选择一名玩家，他会死亡。两人相邻时，天亮后说一句：昨晚有水声。空座位不算。',
        later: '水鬼，今晚要把谁拖下水？',
        marks: ['水声'],
      },
    ],
  },
  {
    name: '散场以后',
    art: 'mask',
    story: '观众走光了，灯还亮着。台上的人忽然发现：有一位演员，谁也没请过。',
    players: [6, 9],
    with: [10, 12, 15, 18, 19, 21, 8, 6, 2, 4, 1],
    likes: 11,
    roles: [
      {
        name: '场记',
        group: TOWNSFOLK,
        art: 'quill',
        skill: '第一晚，你会得知恶魔的座位号是单数还是双数。',
        flavour: '第三场，第七遍，左边那位笑得太早了。',
        running: '看一眼恶魔的座位号，告诉场记是单数还是双数。',
        first: '场记，恶魔的座位号是单数还是双数',
      },
      {
        name: '提词人',
        group: TOWNSFOLK,
        art: 'letter',
        skill: '每天晚上选择一名玩家，并写下一句话：说书人会把它转交给他，但不会说是谁写的。',
        flavour: '他坐在台下的小盒子里，所有人的台词他都会背。',
        running: '请提词人选择一名玩家并写一句话。把这句话原样发给那名玩家，前面加上“有人对你说”。',
        first: '提词人，要对谁说什么？',
        later: '提词人，要对谁说什么？',
      },
      {
        name: '龙套',
        group: OUTSIDER,
        art: 'top-hat',
        skill: '第一晚，说书人会给你一句台词。第一个白天你必须当众说出来，否则你会在当晚死亡。',
        flavour: '一句台词，他练了三个月。',
        running: '第一晚编一句有点奇怪的台词发给他，例如“今晚的月亮有点咸”。当天没有说出来，就在第二晚把他标记为死亡。',
        first: '龙套，你的台词是',
        marks: ['没说台词'],
      },
      {
        name: '抢戏王',
        group: MINION,
        art: 'megaphone',
        skill: '整局游戏一次，你被提名时可以当众大喊“这段是我的”：提名改为指向提名你的人。',
        flavour: '聚光灯打给谁不重要，反正他会站过去。',
        running: '他喊出这句话后，取消这次提名，改为对提名他的人发起投票。',
        marks: ['抢过戏'],
      },
    ],
  },
  {
    name: '火锅局',
    art: 'cauldron',
    story: '汤底刚滚，毛肚少了一盘。坐下来慢慢聊，反正谁也别想先走。轻松好上手，适合朋友聚会。',
    players: [5, 8],
    with: [10, 13, 14, 17, 20, 21, 9, 2, 1],
    likes: 6,
    roles: [
      {
        name: '掌勺人',
        group: TOWNSFOLK,
        art: 'chef-hat',
        skill: '第一晚选择两名玩家，你会得知他们是不是同一阵营。',
        flavour: '鸳鸯锅的两边，他分得清清楚楚。',
        running: '第一晚请掌勺人选择两名玩家，告诉他“是”或者“不是”。',
        first: '掌勺人，想知道哪两名玩家是不是同一阵营？',
      },
      {
        name: '忌口客',
        group: OUTSIDER,
        art: 'cloche',
        skill: '第一晚，说书人会告诉你一个忌口的字。白天你一旦说出这个字，当天就不能投票。',
        flavour: '不要葱，不要蒜，不要问他是谁。',
        running: '选一个常用的字，例如“我”或者“是”，在第一晚告诉他。他说漏嘴时，收走他当天的票。',
        first: '忌口客，你今天不能说的字是',
        marks: ['说漏嘴'],
      },
      {
        name: '抢菜王',
        group: MINION,
        art: 'sword',
        skill: '每天晚上选择一名其他玩家：明天你们两人同时举手时，只算你的票。',
        flavour: '筷子比话快。',
        running: '记下被选中的玩家。天亮后两人投给同一个人时，少算一票。',
        first: '抢菜王，明天要抢谁的票？',
        later: '抢菜王，明天要抢谁的票？',
        marks: ['被抢'],
      },
    ],
  },
]

const picture = (art: string) => `/static/art/${art}.svg`

/**
 * The wake flags are derived from the lines themselves, so a role can't be woken without a hint or
 * have a hint without being woken. 检票员 has only `first` and gets wakes { first: true, later: false
 * }; 晕船客 has neither line and sleeps through every night.
 */
function ownOf({ art, first = '', later = '', marks = [] }: Made): OwnRole {
  return {
    image: picture(art),
    wakes: { first: Boolean(first), later: Boolean(later) },
    hints: { first, later },
    special: false,
    marks,
    allMarks: [],
  }
}

/**
 * Writes one script. It doesn't guard itself against stopping halfway: the caller has to wrap it
 * in together, as openWorkshop does.
 */
function make({ name, art, story, players, with: official, roles, likes }: Script) {
  const author = idleRobot().uId
  // saveRole gives back the id of the new role, and the edition and the likes below refer to the
  // roles by it. One robot is the author of the roles and of the edition.
  const own = roles.map((role) =>
    saveRole(author, {
      name: role.name,
      group: role.group,
      brief: role.skill,
      skill: role.skill,
      flavour: role.flavour,
      running: role.running,
      own: ownOf(role),
    }),
  )
  // Official ids first, then the new ones. String joins them with commas, so the first script
  // gives "13,14,16,17,21,7,9,3,5,1" and five new ids after it. nights works on the same list, so
  // both describe the same set of roles.
  const ids = [...official, ...own]
  const edition = saveEdition(author, {
    name,
    image: picture(art),
    story,
    role_string: String(ids),
    ...nights(ids),
    min_player: players[0],
    max_player: players[1],
  })
  // In each round one robot likes the edition and one random role of the script. With 14 rounds
  // and five roles, a role is picked about three times on average, and some stand out by chance.
  for (let fan = 0; fan < likes; fan++) {
    const { uId } = idleRobot()
    setOpinion(uId, edition, 'like', true)
    setOpinion(uId, pick(own), 'like', true)
  }
}

/** The first start finds a workshop in which somebody has been at work. One that is cut short begins anew. */
export const openWorkshop = () => {
  // The test asks for any work at all, so the scripts must be stored together or not at all: a
  // half that stayed behind would pass for a finished workshop at the next start.
  if (!row('select 1 from works')) together(() => scripts.forEach(make))
}
