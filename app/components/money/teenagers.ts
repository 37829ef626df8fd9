import { toast } from '@/components/kit/toast'
import { useDoor } from '@/store/door'

/** Whoever is in teenager mode spends nothing, and hears so before there is talk of a price. */
export function maySpend(): boolean {
  const isChild = useDoor().youngStatus === 1
  if (isChild) toast('青少年模式下无法使用充值送礼功能')
  return !isChild
}
