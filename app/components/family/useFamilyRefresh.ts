import { useFamily } from '@/store/family'
import { useMyPublic } from '@/store/my_public'

/**
 * Keeps the profile and the family of the player up to date: whoever changes a membership calls it.
 * Without an answer, both stay as they were.
 */
export function useFamilyRefresh() {
  const myPublic = useMyPublic()
  const family = useFamily()

  return async () => {
    try {
      await myPublic.updateUserInfo()
      if (family.familyId) await family.getFamilyInfo(family.familyId)
    } catch {
      // The next show asks again.
    }
  }
}
