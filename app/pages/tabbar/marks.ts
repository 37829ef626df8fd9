import { computed } from 'vue'
import { useDialogue } from '@/store/dialogue'
import { mayReview, useFamily } from '@/store/family'
import { useMyPublic } from '@/store/my_public'
import { dots, type DotType, useNotification } from '@/store/notification'

/** What the home tab marks: the tab shows a dot while one of these does. */
const home: DotType[] = [dots.profile, dots.tasks, dots.shop, dots.encyclopedia, dots.editions, dots.ranking, dots.banners, dots.roles]
const me: DotType[] = [
  dots.profile,
  dots.tasks,
  dots.shop,
  dots.ranking,
  dots.combat,
  dots.wealth,
  dots.charm,
  dots.medals,
  dots.roles,
  dots.guides,
  dots.credit,
  dots.feedback,
  dots.help,
]

/** Dots and numbers on the four tabs, in their order. */
export function useTabMarks() {
  const notification = useNotification()
  const family = useFamily()
  const myPublic = useMyPublic()
  const dialogue = useDialogue()
  const any = (types: DotType[]) => types.some((type) => notification.showRedDot(type))

  /** Somebody asks to join, and this player may decide. */
  const applicants = () => family.familyInfo !== undefined && mayReview(family.familyInfo)

  return computed((): { dot?: boolean; count?: number }[] => [
    { dot: any(home) },
    { dot: myPublic.showFamilysPage && (applicants() || notification.showRedDot(dots.family)) },
    { count: dialogue.unread },
    { dot: any(me) },
  ])
}
