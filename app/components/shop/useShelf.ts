import { computed, shallowRef, watch } from 'vue'
import * as API from '@/api'
import type { Goods } from '../../../protocol/endpoints/goods'
import { withOwnFiles } from './goods'

interface Type {
  type: number
  name: string
}
interface Source {
  /** What the first tab is called, what stands in it, and what that is called while the kinds aren't known. */
  first: { text: string; has(goods: Goods): boolean; together: string }
  load(): Promise<readonly Goods[] | undefined>
}

/** The first tab, which groups goods of all kinds. */
export const ALL = -1

/** Goods on tabs: the first groups some of them by their kind, and each kind has one of its own. One thing can be chosen. */
export function useShelf({ first, load }: Source) {
  const types = shallowRef<readonly Type[]>([])
  const goods = shallowRef<readonly Goods[]>()
  const failed = shallowRef(false)
  const tab = shallowRef(ALL)
  const chosenId = shallowRef<number>()

  async function reload() {
    const list = await load().catch(() => undefined)
    failed.value = !list && !goods.value
    if (list) goods.value = list.map(withOwnFiles)
  }
  async function loadTypes() {
    const reply = await API.goods.getGoodsType({}).catch(() => undefined)
    if (reply?.typeList?.length) types.value = reply.typeList
  }
  const open = () => Promise.all([types.value.length || loadTypes(), reload()])
  void open()

  const inTab = (wanted: number) => (goods.value ?? []).filter((one) => (wanted === ALL ? first.has(one) : Number(one.type) === wanted))
  const groups = computed(() => {
    const shown = inTab(tab.value)
    if (tab.value !== ALL || !types.value.length) return shown.length ? [{ name: first.together, goods: shown }] : []
    return types.value
      .map(({ type, name }) => ({ name, goods: shown.filter((one) => Number(one.type) === type) }))
      .filter((group) => group.goods.length)
  })
  const tabs = computed(() => [{ type: ALL, name: first.text }, ...types.value])

  return {
    tabs,
    tab,
    groups,
    goods,
    failed,
    inTab,
    reload,
    open,
    chosenId,
    chosen: computed(() => goods.value?.find(({ goods_id }) => goods_id === chosenId.value)),
    /** Runs once both lists are here, whichever comes first. */
    whenStocked(run: () => void) {
      const stop = watch([types, goods], () => {
        if (!types.value.length || !goods.value) return
        stop()
        run()
      })
    },
  }
}
export type Shelf = ReturnType<typeof useShelf>
