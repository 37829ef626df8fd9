import { open } from '@/navigation'
import { useMyPublic } from '@/store/my_public'

/** Opens somebody's page, by their public number. */
export const openPerson = (korvaneId: number) =>
  open(
    `/pages/commonly/othersPage/othersPage?${new URLSearchParams({ korvaneId: String(korvaneId), myid: String(useMyPublic().korvaneId) })}`,
  )
