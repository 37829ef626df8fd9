import * as API from '@/api'
import { useMyPublic } from '@/store/my_public'

/** Loads the own profile anew, and with it the balance, after money has moved. A failure changes nothing. */
export const inquireMoney = () =>
  useMyPublic()
    .updateUserInfo()
    .catch(() => {})

/** Tells the makers what went wrong while paying. Receipts and account numbers stay out of it. */
export const reportError = (kind: string, text: string) =>
  API.activity.reportPayError({ error: `时间:${new Date()}--报错情况:${kind}--报错原文:${text}` }).then(
    () => {},
    () => {},
  )
