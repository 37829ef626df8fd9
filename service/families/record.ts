/*
 * Answers requests for a family's page, the searchable list of families and the pages of its
 * members. Being an elder is worked out on reading, from the stored post and what the person has
 * brought, so a rank shown here can differ from the post in the table. The page is put together
 * from a card shared with the list, a part that depends on who asks, and figures for the whole
 * family.
 */
import { type Family as FamilyRecord, family } from '../../protocol/endpoints/family'
import { handingOver, type Post, post, postNames } from '../../protocol/families'
import { type Account, accountOf } from '../accounts/account'
import { userRecord } from '../accounts/profile'
import { flag, serve } from '../api'
import { type Value } from '../database'
import { pageAsked, pageFrom } from '../pages'
import { hasClaimed } from '../rewards/once'
import { placeOf } from '../rooms/room'
import { id } from '../shapes'
import { dayOf } from '../time'
import { activityOf, broughtBy, contributionsTo } from './activity'
import { placeOnBoard, WEEK_BOARD } from './boards'
import { signInClaim } from './daily'
import { emblemOf, type Family, levelAfter, levelOf, theFamily } from './families'
import { countOfApplicants, hasApplied } from './joining'
import { countOfMembers, leaderOf, type Member, memberOf, membersOf } from './members'

/** Families and their members as players see them. */

const cardOf = (family: Family) => ({
  ...emblemOf(family),
  nick_name: leaderOf(family.id)?.nickName ?? '',
  member_count: countOfMembers(family.id),
  max_member_count: levelOf(family).maxNum,
  family_short_desc: family.brief,
})

/** Whoever has brought much is an elder, for as long as they hold no post. */
const rankOf = ({ uId, post: held }: Member, { elderFrom }: Family, brought: Map<string, number>): Post =>
  held === post.member && (brought.get(uId) ?? 0) > elderFrom ? post.elder : held

/** The face of a family: so many of its people. */
const FACES = 20

/**
 * Holders of a post come first, in the order of membersOf, then elders by what they brought,
 * greatest first. Plain members are left out. The cut to FACES comes last, so with 4 post holders
 * and 30 elders, the 16 strongest elders are shown. Elder must not be numbered below member in
 * `post`, or elders would pass both filters and appear twice.
 */
function mainMembers(family: Family) {
  const brought = contributionsTo(family.id)
  const known = membersOf(family.id).map((member) => ({ ...member, rank: rankOf(member, family, brought) }))
  const elders = known.filter(({ rank }) => rank === post.elder).sort((one, other) => brought.get(other.uId)! - brought.get(one.uId)!)
  return [...known.filter(({ rank }) => rank < post.member), ...elders]
    .slice(0, FACES)
    .map(({ uId, rank }) => ({ portrait: accountOf(uId)!.portrait, role_name: postNames[rank] }))
}

/** What only concerns whoever asks. */
function ownPart(family: Family, account: Account) {
  const held = memberOf(account.uId)
  // Belonging to another family counts the same as belonging to none: the asker gets a visitor's
  // answer, without a role. They can join only if they have no family at all and no application
  // waiting here.
  if (held?.familyId !== family.id) {
    const cur_user_canjoin = flag(!account.familyId && !hasApplied(account, family.id))
    return { can_control: 0, can_examine: 0, wait_examine_nums: 0, cur_user_contribution: 0, cur_user_canjoin, show_signin_pop: 0 } as const
  }
  const { all } = broughtBy(family.id, account.uId)
  const leads = held.post < post.member
  // For can_control, 1 means the leader and 2 a vice leader, so it is not a plain yes or no.
  // rankOf looks up only the asker, so a map with one entry is enough. The limit itself does not
  // suffice: with elderFrom at 500, a plain member who brought 500 stays a member, and one with
  // 501 is an elder.
  return {
    can_control: held.post === post.leader ? 1 : held.post === post.vice ? 2 : 0,
    can_examine: flag(leads),
    wait_examine_nums: leads ? countOfApplicants(family.id) : 0,
    cur_user_role_id: rankOf(held, family, new Map([[account.uId, all]])),
    cur_user_contribution: all,
    cur_user_canjoin: 0,
    show_signin_pop: flag(!hasClaimed(account, signInClaim())),
  } as const
}

/**
 * After the highest level levelAfter gives nothing, and family_experience_next falls back to the
 * family's own activity, so both figures are equal then.
 */
const recordOf = (family: Family, account: Account): FamilyRecord => ({
  ...cardOf(family),
  ...ownPart(family, account),
  family_desc: family.notice,
  is_examine: family.open,
  auto_invite: family.autoInvite,
  elder_limit_level: family.elderFrom,
  family_day_activation: activityOf(family.id, dayOf()),
  family_rank: placeOnBoard(family.id, WEEK_BOARD),
  family_experience: family.activity,
  family_experience_next: levelAfter(levelOf(family))?.active ?? family.activity,
  family_master_member: mainMembers(family),
  family_forward_gold_coin: handingOver.gold,
})

serve(family.getFamilyinfo, { family_id: id }, ({ family_id }, { account }) => ({ familyInfo: recordOf(theFamily(family_id), account) }))

serve(family.getFamilylist, ({ page, pageNum, keyword = '' }, { account }) => {
  // Only the fixed clause becomes part of the SQL, while the keyword is bound as a value. With
  // instr, a % or _ in it is an ordinary character. A keyword of nothing but spaces lists every
  // family.
  const named: [where: string, values: Value[]] = keyword.trim() ? ['where instr(lower(name), lower(?))', [keyword.trim()]] : ['', []]
  // The id settles ties, so families with equal activity keep their order from one page to the
  // next.
  const found = pageFrom<Family>(`select * from families ${named[0]} order by activity desc, id`, named[1], pageAsked(page, pageNum, 20))
  return { familyList: found.map((each) => ({ ...cardOf(each), is_join: flag(hasApplied(account, each.id)) })) }
})

/** The room where somebody can be followed to. Rooms among friends are not for everybody. */
function roomOf(uId: string) {
  // Zero stands both for being in no room and for being in a private one, so the list does not
  // give away which it is.
  const room = placeOf(uId)
  return room && !room.private ? room.zId : 0
}

serve(family.getMemberlist, ({ family_id, page, pageNum }, { account }) => {
  const found = theFamily(id(family_id))
  const brought = contributionsTo(found.id)
  // Ending with uId makes the order complete. Members with the same post and the same `since`
  // could otherwise appear on two pages or on none.
  const members = 'select * from familyMembers where familyId = ? order by post, since, uId'
  return {
    memberList: pageFrom<Member>(members, [found.id], pageAsked(page, pageNum, 20)).map((member) => {
      // A membership row is declared to go when its account is deleted, so an account is expected
      // for each row.
      const person = accountOf(member.uId)!
      const { userBase, userAsset, userOutcome, userFollow } = userRecord(person, account)
      return {
        user_id: userBase.korvaneId,
        nick_name: userBase.nickName,
        portrait: userBase.portraitUrl,
        sex: userBase.sex,
        role_id: rankOf(member, found, brought),
        zroom_id: roomOf(member.uId),
        userAsset: { nobleLevelLogo: userAsset.nobleLevelLogo, charmLevelLogo: userAsset.charmLevelLogo },
        userOutcome: { expLevelLogo: userOutcome.expLevelLogo },
        userFollow: { hasFollow: userFollow.hasFollow },
        user_data: { isSelf: flag(person === account) },
      }
    }),
  }
})
