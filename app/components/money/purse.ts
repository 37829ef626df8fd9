import { refreshProfile } from '@/store/my_public'

/** After money has moved: the balance is part of the profile. */
export const inquireMoney = refreshProfile
