import { useMyPublic } from '@/store/my_public'

/** Loads the own profile anew, and with it the balance, after money has moved. A failure changes nothing. */
export const inquireMoney = () =>
  useMyPublic()
    .updateUserInfo()
    .catch(() => {})
