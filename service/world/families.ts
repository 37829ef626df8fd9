import { randomInt } from 'node:crypto'
import { post } from '../../protocol/families'
import { accountOf } from '../accounts/account'
import { chance, pick } from '../chance'
import { row, rows, together } from '../database'
import { addPast } from '../families/activity'
import { signIn } from '../families/daily'
import { createFamily, type Family, levelOf } from '../families/families'
import { accept, admit, applicantsOf, apply } from '../families/joining'
import { countOfMembers, leaderOf, membersOf, setPost } from '../families/members'
import { invitedRobots } from '../families/recruiting'
import { placeOf } from '../rooms/room'
import { settings } from '../settings'
import { DAY, dayOf, HOUR, MINUTE } from '../time'
import { attempt } from '../trouble'
import { newRobot, robots } from './people'

/** The robots' families, so that nobody comes to an empty town. */

interface Home extends Pick<Family, 'name' | 'logo' | 'brief' | 'notice'> {
  people: number
  /** For how many days it has been there. */
  past: number
  /** Looks at whoever applies before it takes them. */
  careful?: true
}

const homes: Home[] = [
  {
    name: '月光茶馆',
    logo: 1,
    brief: '每晚八点开茶局，新手有人带',
    notice: '每晚八点准时开茶局，新手有人带。赢了请大家喝茶，输了听大家讲故事。',
    people: 9,
    past: 90,
  },
  {
    name: '守夜人',
    logo: 2,
    brief: '越晚越清醒',
    notice: '十点以后才醒的人都在这里。天亮之前，总有一桌缺你一个。',
    people: 8,
    past: 75,
    careful: true,
  },
  {
    name: '不醉不归',
    logo: 21,
    brief: '输赢都干杯',
    notice: '输了干杯，赢了也干杯。喝的是奶茶，聊的是刚才那一票。',
    people: 7,
    past: 55,
  },
  {
    name: '半月学院',
    logo: 6,
    brief: '从第一晚讲到最后一票',
    notice: '学院只教一件事：怎么把谎话说得像真的。提问永远不扣分。',
    people: 6,
    past: 48,
    careful: true,
  },
  {
    name: '躺平俱乐部',
    logo: 7,
    brief: '不催上线，不算胜率',
    notice: '想玩就玩，想躺就躺。没有指标，没有早会，沙发管够。',
    people: 6,
    past: 36,
  },
  {
    name: '甜甜圈',
    logo: 4,
    brief: '温柔开局，笑着出局',
    notice: '说话轻一点，投票准一点。第一次开麦的朋友，我们都会等你。',
    people: 5,
    past: 26,
  },
  {
    name: '冲上云霄',
    logo: 5,
    brief: '一局接一局，停不下来',
    notice: '坐下就开，结束就续。喜欢快节奏的朋友，安全带系好。',
    people: 5,
    past: 17,
  },
  {
    name: '微光',
    logo: 9,
    brief: '人不多，灯一直亮着',
    notice: '刚刚点起来的一盏小灯。人还不多，所以每个名字都记得住。',
    people: 5,
    past: 9,
  },
]

/** Somebody without a family, who plays or who has time. */
const homeless = (plays = false) => robots.find(({ uId, familyId }) => !familyId && Boolean(placeOf(uId)) === plays) ?? newRobot()

const MONTH = 31
/** Points that a robot brings its family on a day like any other. */
const USUAL = 9

function open({ people, past, careful, ...given }: Home) {
  const today = dayOf()
  const home = createFamily({ ...given, open: careful ? 0 : 1, createdAt: Date.now() - past * DAY })
  for (let i = 0; i < people; i++) {
    // Some can be followed to a table, and the others come when they are needed.
    const robot = homeless(i % 2 === 0)
    admit(robot, home, i ? undefined : post.leader)
    if (i === 1) setPost(robot.uId, post.vice)
    // Some days were busy, and some weren't. What is older than every board is one sum.
    const lately = Math.min(past, MONTH)
    if (past > lately) addPast(robot, 0, (past - lately) * USUAL)
    for (let day = today - lately; day < today; day++) if (chance() < 0.8) addPast(robot, day, randomInt(3, 20))
  }
  signIn(leaderOf(home.id)!)
}

export const openFamilies = () => {
  if (!row('select 1 from families')) together(() => homes.forEach(open))
}

const hasPassed = (since: number, time: number) => Date.now() - since > time / settings.pace

/** A robot that leads takes whoever applies, but looks first. */
function review() {
  for (const home of rows<Family>('select distinct f.* from families f join familyApplications a on a.familyId = f.id')) {
    if (!leaderOf(home.id)?.robot) continue
    for (const { uId, at } of applicantsOf(home.id))
      if (hasPassed(at, 20_000)) attempt(`An application to ${home.name}`, () => accept(accountOf(uId)!, home))
  }
}

/** Who was asked into a family comes. */
function answer() {
  for (const { uId, familyId, at } of invitedRobots())
    if (hasPassed(at, 8000)) attempt('A robot that was invited', () => apply(accountOf(uId)!, familyId))
}

const ROBOTS_AMONG_PEOPLE = 5
/** Somebody comes by themselves to a family that a person leads: soon to a new one, and not too many. */
function knock() {
  const led = rows<Family>(
    'select f.* from families f join familyMembers m on m.familyId = f.id and m.post = 1 join accounts using (uId) where robot = 0',
  )
  if (!led.length) return
  const home = pick(led)
  const known = membersOf(home.id).filter(({ uId }) => accountOf(uId)!.robot).length + applicantsOf(home.id).length
  if (known >= ROBOTS_AMONG_PEOPLE || countOfMembers(home.id) >= levelOf(home).maxNum) return
  if (chance() < (5000 * settings.pace) / ((known + 1) * (known ? HOUR : MINUTE))) apply(homeless(), home.id)
}

function greet() {
  const member = pick(robots)
  if (member.familyId) signIn(member)
}

export function liveInFamilies() {
  review()
  answer()
  knock()
  greet()
}
