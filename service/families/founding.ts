/*
 * Founds families for coins and lets those who lead change what a family says of itself. Both ways
 * go through textsOf, which cleans and checks the texts, with tighter limits for a new family.
 * Founding then runs as a sale that creates the family, makes the buyer its leader and uses up the
 * first-time price. An update pays nothing, but needs a leading post and respects the wait between
 * logos.
 */
import { family, type FamilyText } from '../../protocol/endpoints/family'
import { elderLimits, familyLogos, founding, longest, post, SHORTEST_NOTICE } from '../../protocol/families'
import type { Account } from '../accounts/account'
import { cleanLines, cleanText } from '../accounts/words'
import { flag, Refusal, serve, type Wire } from '../api'
import { run } from '../database'
import { refuseTeenagers, sell } from '../money/purchase'
import { hasClaimed, once } from '../rewards/once'
import { id, oneOf } from '../shapes'
import { DAY } from '../time'
import { createFamily, theFamily } from './families'
import { admit } from './joining'
import { leadingIn } from './members'

/** How families begin, and how they change what they say of themselves. */

/** What somebody wrote about a family, or a refusal that names what is wrong with it. */
function textsOf({ family_name = '', family_desc = '', family_short_desc = '', family_image }: Wire<FamilyText>, isNew: boolean) {
  // New names have a shorter limit than later ones, so the phone's two forms are held to different
  // lengths.
  const most = isNew ? longest.newName : longest.name
  const name = cleanText(family_name, most, `家族名称最多${most}个字`)
  if (!name) throw new Refusal('家族名称不能为空')
  const notice = cleanLines(family_desc, longest.notice, `公告最多${longest.notice}个字`)
  // Spreading the text counts whole characters, where length would count an emoji as two. The
  // minimum holds for founding only; an update may even empty the notice.
  if (isNew && [...notice].length < SHORTEST_NOTICE) throw new Refusal(`公告不能为空，且不能小于${SHORTEST_NOTICE}个字符`)
  const line = isNew ? longest.newBrief : longest.brief
  const brief = cleanText(family_short_desc, line, `简介最多${line}个字`)
  // Logos are numbered from 1, so a picture that isn't in the list gives -1 + 1 = 0 and is refused
  // below.
  const logo = familyLogos.indexOf(family_image ?? '') + 1
  if (!logo) throw new Refusal('请选择一个图标')
  return { name, notice, brief, logo }
}

const FOUNDED = 'founded a family'
/**
 * The first family costs 200 instead of 500, for as long as the claim is open.
 */
const priceFor = (account: Account) => (hasClaimed(account, FOUNDED) ? founding.price : founding.first)

const refuseMembers = ({ familyId }: Account) => {
  if (familyId) throw new Refusal('你已经加入了家族')
}

serve(family.paycreateinfo, (_given, { account }) => {
  refuseTeenagers(account)
  refuseMembers(account)
  const isFirst = !hasClaimed(account, FOUNDED)
  return {
    originalPrice: founding.price,
    discountPrice: priceFor(account),
    activityStr: isFirst ? '第一次创建家族优惠价' : '',
    activityOtherStr: '',
  }
})

serve(family.create, ({ requestId, agreedGold, ...given }, { account }) => {
  const texts = textsOf(given, true)
  const items = [{ price: { coins: priceFor(account) }, about: {} }]
  // The check stands inside the sale, so a repeated request gets its old answer instead of hearing
  // that the player, by now its leader, already has a family.
  const sale = { requestId, agreedGold, reason: 'family', what: ['found', texts], items, check: () => refuseMembers(account) } as const
  return sell(account, sale, () => {
    const founded = createFamily(texts)
    admit(account, founded, post.leader)
    // Nothing is given here; the claim only records that the cheaper price is used up, and only
    // when the founding went through.
    once(account, FOUNDED, () => {})
    return { family_id: founded.id, familyId: founded.id }
  })
})

const LOGO_DAYS = 182

serve(family.update, ({ family_id, is_examine, auto_invite, elder_limit_level, ...given }, { account }) => {
  const found = theFamily(id(family_id))
  leadingIn(found.id, account)
  const { name, notice, brief, logo } = textsOf(given, false)
  const isNewLogo = logo !== found.logo
  // logoAt is 0 until the first change, so that one is free of the wait. Saving with the same logo
  // never counts as a change.
  if (isNewLogo && found.logoAt && Date.now() - found.logoAt < LOGO_DAYS * DAY) throw new Refusal('家族图标半年内只能修改一次')
  // A limit that is already stored is accepted even if it isn't among the choices, so saving other
  // fields doesn't fail on it.
  const elderFrom = Number(elder_limit_level) === found.elderFrom ? found.elderFrom : oneOf(...elderLimits)(elder_limit_level)
  const rules = [flag(oneOf(0, 1)(is_examine)), flag(oneOf(0, 1)(auto_invite)), elderFrom]
  // The order must match the question marks of the statement below, where the three rules follow
  // logoAt and the id comes last.
  const values = [name, notice, brief, logo, isNewLogo ? Date.now() : found.logoAt, ...rules, found.id]
  run(
    'update families set name = ?, notice = ?, brief = ?, logo = ?, logoAt = ?, open = ?, autoInvite = ?, elderFrom = ? where id = ?',
    ...values,
  )
  return {}
})
