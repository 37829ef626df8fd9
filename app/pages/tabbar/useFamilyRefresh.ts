import { useFamily } from '@/store/family'
import { useMyPublic } from '@/store/my_public'

/** Keeps the profile and the family of the player up to date. Without an answer, both stay as they were. */
export function useFamilyRefresh() {
  const myPublic = useMyPublic()
  const family = useFamily()

  return async () => {
    try {
      await myPublic.updateUserInfo()
      const id = Number(myPublic.userInfo.userBase.familyId ?? 0)
      family.setFamilyId(id)
      if (id) await family.getFamilyInfo(id)
    } catch {
      // The next show asks again.
    }
  }
}
