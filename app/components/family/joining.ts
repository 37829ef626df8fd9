import * as API from '@/api'
import { confirm } from '@/components/kit/dialogs'
import { toast, toastDone } from '@/components/kit/toast'
import { useMyPublic } from '@/store/my_public'
import { code } from '../../../protocol/replies'
import { useFamilyRefresh } from './useFamilyRefresh'

const FAMILY_TAB = 1

/** Home shows the player's own family from now on. */
export async function settle() {
  await useFamilyRefresh()()
  useMyPublic().setCurrentTabIndex(FAMILY_TAB)
}

/** Asks a family to take the player in, and tells how that went: in at once, or waiting for an answer. Nothing where it was refused. */
export async function joinFamily(
  family_id: number,
  { applied = '申请成功', failed = '申请失败，请稍后重试' } = {},
): Promise<'joined' | 'applied' | undefined> {
  const reply = await API.family.join({ family_id }).catch(() => undefined)
  if (!reply) return void toast(failed)
  const { errno, usermsg, errmsg } = reply.error
  if (errno === code.ok) {
    toastDone(applied)
    return 'applied'
  }
  if (errno !== code.okToo) return void toast(usermsg || errmsg || '加入失败')
  toastDone('加入成功')
  await settle()
  return 'joined'
}

export const askToJoin = (name = '') => confirm({ title: '加入家族', text: `你确定要加入这个${name}吗?`, ok: '确认' })
