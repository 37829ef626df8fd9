import { im, main, type None } from '../endpoint'
import type { Post } from '../families'
import type { Flag, Purchase, Sex, UserRecord } from '../records'
import type { Task, TaskBox } from './user'

/** Each call names itself, which makes the log of the requests readable. */
const named = (interfaceName: string) => ({ fixed: { interfaceName } })

type Mine = { family_id: number }
type Page = { page: number; pageNum: number }

/** Families. Members are named by public number. */
export const family = {
  create: main<FamilyText & Purchase, { family_id: number; familyId: number }>('GET /family/create', named('创建家族')),
  paycreateinfo: main<None, FamilyPrice>('GET /family/paycreateinfo', named('获取创建家族优惠信息')),
  /** 200 the application waits, 201 joined at once. */
  join: main<Mine>('GET /family/join', named('加入家族')),
  leave: main<Mine>('GET /family/leave', named('离开家族')),
  getFamilyinfo: main<Mine, { familyInfo: Family }>('GET /family/familyinfo', named('获取家族信息')),
  /** The player has seen the notice that they were taken in. */
  welcomed: main<{ id: number }>('GET /family/welcomed', named('已读入族通知')),
  update: main<Mine & FamilyText & FamilyRules>('GET /family/update', named('修改家族信息')),
  getFamilylist: im<Page & { keyword: string }, { familyList: FamilyCard[] }>('GET api/v1/game/familylist', named('获取家族列表')),
  getMemberlist: main<Mine & Page, { memberList: FamilyMember[] }>('GET /family/memberlist', named('获取家族成员列表')),
  waitexamine: main<Mine & Page, { applyList: Applicant[] }>('GET /family/waitexamine', named('获取家族审核列表')),
  /** 1 accepts, 2 refuses; ids joined by commas. */
  examine: main<{ examine_status: 1 | 2; examine_ids: string }>('GET /family/examine', named('审核加入家族')),
  /** 3 the week, 4 the month, 5 all time. */
  getRanklist: main<Mine & Page & { time_type: 3 | 4 | 5 }, FamilyRanking>('GET /family/ranklist', named('获取家族排行榜')),
  getMemberranklist: main<Mine & Page & { rank_type: 1 | 2 | 3; time_type: 3 | 5 }, MemberRanking>(
    'GET /family/Memberranklist',
    named('家族成员排行榜'),
  ),
  commission: main<Mine & { yUId: number }>('GET /family/commission', named('任命副族长')),
  forward: main<Mine & { yUId: number } & Purchase>('GET /family/forward', named('转移族长')),
  /** Several people at once: numbers joined by commas. */
  detachment: main<Mine & { user_ids: string }>('GET /family/detachment', named('移除家族成员')),
  signin: main<Mine>('GET /family/signin', named('家族签到')),
  refuel: main<Mine & { count: number } & Purchase>('GET /family/refuel', named('购买家族加油包')),
  taskfamilydailylist: main<Mine, { taskList: Task[] }>('GET /task/taskfamilydailylist', named('获取家族任务列表')),
  taskfamilyactivityboxlist: main<Partial<Mine>, { boxList: TaskBox[]; userActivity: number }>(
    'GET /task/taskfamilyactivityboxlist',
    named('获取家族宝箱列表'),
  ),
  invitelist: main<Mine, { recommendList: Recommended[] }>('GET /family/invitelist', named('获取家族邀请列表')),
  Refreshinvitelist: main<Mine, { recommendList: Recommended[] }>('GET /family/Refreshinvitelist', named('换一批家族邀请列表')),
  invitejoin: main<Mine & { user_ids: string }>('GET /family/invitejoin', named('邀请加入家族')),
  Sharebonus: main('GET /family/Sharebonus', named('家族分享接口')),
}

/** What a family says of itself. */
export interface FamilyText {
  family_name: string
  family_desc: string
  family_short_desc: string
  family_image: string
}

interface FamilyRules {
  /** 1 takes everybody who applies, 0 looks at them first. */
  is_examine: Flag
  auto_invite: Flag
  /** Activity that makes a member an elder. */
  elder_limit_level: number
}

interface FamilyPrice {
  originalPrice: number
  discountPrice: number
  activityStr: string
  activityOtherStr: string
}

export interface FamilyCard {
  family_id: number
  family_name: string
  family_image: string
  family_level: number
  /** The leader. */
  nick_name: string
  member_count: number
  max_member_count: number
  family_short_desc: string
  /** The viewer has applied already. */
  is_join: Flag
}

/** A family as the viewer may see and change it. */
export interface Family extends FamilyText, FamilyRules, Omit<FamilyCard, 'is_join'> {
  family_day_activation: number
  family_rank: number
  family_experience: number
  family_experience_next: number
  family_master_member: { portrait: string; role_name: string }[]
  wait_examine_nums: number
  /** 0 nothing, 1 everything, 2 settings and members without a post. */
  can_control: 0 | 1 | 2
  /** May decide about those who apply. */
  can_examine: Flag
  cur_user_role_id?: Post
  cur_user_contribution: number
  cur_user_canjoin: Flag
  /** The viewer has not signed in to the family today. */
  show_signin_pop: Flag
  /** Gold diamonds that handing over the family costs. */
  family_forward_gold_coin: number
}

export interface FamilyMember {
  user_id: number
  nick_name: string
  portrait: string
  sex: Sex
  role_id: Post
  /** The room that the member is in; 0 for none. */
  zroom_id: number
  userAsset: Pick<UserRecord['userAsset'], 'nobleLevelLogo' | 'charmLevelLogo'>
  userOutcome: Pick<UserRecord['userOutcome'], 'expLevelLogo'>
  userFollow: Pick<UserRecord['userFollow'], 'hasFollow'>
  user_data: { isSelf: Flag }
}

export interface Applicant {
  examine_id: number
  /** The public number. */
  uId: number
  nick_name: string
  portrait: string
  sex: Sex
  exp_level_num: number
}

export interface RankedFamily {
  family_id: number
  family_name: string
  family_level: number
  family_image: string
  total_activation_count: number
}

interface FamilyRanking {
  rankList: RankedFamily[]
  curFamilyRank: number | ''
  /** The own family, and what it lacks to be ranked. */
  curFamilyData?: RankedFamily & { distance_to_ranking: number }
}

/** What a member has brought in the span of the list: all of it, diamonds for packs, and what was not bought. */
export interface RankedMember {
  user_id: number
  portrait: string
  nick_name: string
  total_activation_count: number
  coin_nums: number
  activation_count: number
}

interface MemberRanking {
  rankList: RankedMember[]
  /** The asker's own row, and what they have brought of all time. */
  currentUser: RankedMember & {
    /** Empty where there is no place yet. */
    position_desc: string
    cur_total_activation_count: number
    all_coin_nums: number
    all_total_activation_count: number
  }
}

/** Somebody who would fit, and why. */
export interface Recommended {
  user_id: number
  portrait: string
  nick_name: string
  recommend_string: string
}
