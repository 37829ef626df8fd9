import * as API from '@/api'
import { back, relaunch } from '@/navigation'
import { storage } from '@/platform/storage'
import { SIGN_IN } from '@/routes'
import type { SignInReply } from '../../../../protocol/records'
import type { ApiReply } from '../../../../protocol/replies'
import type { BoundType } from './enter'
import { handOver } from './handOver'
import { thisPhone } from './thisPhone'

/** What a code is good for: where it went, what it is sent to, and how another one is asked for. */
interface CodeKind {
  address: string
  submit(verifyCode: string): Promise<ApiReply<Partial<SignInReply>>>
  resend(): Promise<ApiReply>
  back(): void
  waiting: string
  /** When the service refuses without a word, and when it can't be reached. */
  refused: string
  failed: string
}

const signingIn = { waiting: '登录中...', refused: '登录失败', failed: '登录失败，请重试' }

/** The number that the last code went to. */
const phone = () => ({ telNum: storage.get<string>('phone') ?? '', areaCode: storage.get<string>('areaCode') ?? '+86' })

function phoneSignIn(): CodeKind {
  const to = phone()
  return {
    ...signingIn,
    address: to.telNum,
    submit: (verifyCode) => API.user.sendCode({ ...to, verifyCode, ...thisPhone() }),
    resend: () => API.user.getAuthCode(to),
    back,
  }
}

const boundTypes = { wx: 1, ios: 2, qq: 3 } as const

function phoneBinding(type: BoundType, from?: string): CodeKind {
  const to = phone()
  return {
    waiting: '登录中...',
    refused: '绑定失败',
    failed: '绑定失败，请重试',
    address: to.telNum,
    submit: (verifyCode) => API.user.wehcatBindPhone({ type: boundTypes[type], ...to, verifyCode, ...thisPhone() }),
    resend: () => API.user.getAuthCode(to),
    back: () => void relaunch(`/pages/users/login/getPhone?type=${type}${from ? `&from=${from}` : ''}`),
  }
}

function registration(): CodeKind | undefined {
  if (!handOver.registration) return undefined
  const { mail, password, passwordConfirm } = handOver.registration
  return {
    ...signingIn,
    address: mail,
    submit: (verifyCode) => API.user.emailRegister({ mail, password, passwordConfirm, verifyCode, ...thisPhone() }),
    resend: () => API.user.emailCode({ mail }),
    back: () => void relaunch('/pages/users/login/email_register'),
  }
}

const passwordReset = (mail: string): CodeKind => ({
  waiting: '验证中...',
  refused: '验证失败',
  failed: '验证失败，请重试',
  address: mail,
  submit: (verifyCode) => API.user.authmailCode({ mail, verifyCode }),
  // Not the registration's mail: a code for one thing opens no other.
  resend: () => API.user.forgotPassword({ mail }),
  back,
})

function named(type: string, mail: string, from?: string): CodeKind | undefined {
  if (type === 'wx' || type === 'ios' || type === 'qq') return phoneBinding(type, from)
  if (type === '6') return registration()
  if (type === '7') return passwordReset(mail)
  return phoneSignIn()
}

/** The kind that the address of the page names; nothing when nobody was sent a code, or a reload has lost what belongs to it. */
export function codeKind(type = '', mail = '', from?: string): CodeKind | undefined {
  const kind = named(type, mail, from)
  return kind?.address ? kind : undefined
}

/** Where the player asks for such a code. */
export const beginningOf = (type: string) =>
  type === '6' ? '/pages/users/login/email_register' : type === '7' ? '/pages/users/login/forgot_password' : SIGN_IN
