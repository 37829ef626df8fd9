/*
 * Holds the draft of an edition while somebody edits it, and sends it to the service as a new
 * edition or as a change of the one passed in. The form comes from useKept, and selected, missing
 * and nights are computed from it. drop and takeIn both go through select, so a change of roles
 * also resets an order made by hand. save lets one attempt run at a time and leaves the work to
 * store, which calls done only after the service has agreed.
 */
import { computed, watch } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import type { NightOrderItem, NightOrderResult } from '@/components/catalogue/nightOrder'
import { findRoles } from '@/components/catalogue/findRole'
import type { Range } from '@/components/catalogue/range'
import { MADE_EDITIONS } from '@/components/catalogue/shelves'
import { toast, toastDone } from '@/components/kit/toast'
import { useSending } from '@/components/upload/useSending'
import { useKept } from '@/composables/useKept'
import { useBoard } from '@/store/board'
import { useWorks } from '@/store/works'
import type { Edition, Role } from '../../../protocol/endpoints/myCommon'
import { createdRole } from './createdRole'
import { inGroups, lacking, nightOrders, type Picked, reduced, toggled } from './edition'

/** An edition that the service has already, with its roles. */
export interface Known {
  edition: Edition
  roles: Role[]
}

/**
 * An array turned into a string is joined by commas, so roles 3 and 12 give 3,12. The same form
 * serves for comparing orders and for sending them.
 */
const idsOf = (roles: readonly Pick<Role, 'id'>[]) => String(roles.map(({ id }) => id))
/**
 * Splitting an empty text gives one empty piece, which Number would turn into role 0; the filter
 * takes it out first.
 */
const numbers = (text: string) => text.split(',').filter(Boolean).map(Number)
/** The orders of waking that somebody has put in place by hand; nothing where they are as the book has them. */
function handMade(edition: Edition, roles: readonly Picked[]) {
  const orders = { first: numbers(edition.first_night_action_order), other: numbers(edition.other_night_action_order) }
  const usual = nightOrders(roles)
  // One night that differs is enough to keep the orders of both.
  return String(orders.first) === idsOf(usual.first) && String(orders.other) === idsOf(usual.other) ? null : orders
}

/** What the editor holds. */
interface Draft {
  boardName: string
  iconPath: string
  /** How many can play. */
  rangeValue: Range
  roles: Picked[]
  /**
   * With null the order follows the book and is worked out from the roles; otherwise it holds the
   * ids of both nights in turn.
   */
  orders: ReturnType<typeof handMade>
}

/** An edition that is being put together, until the service has it. */
export function useEdition({ edition: before, roles = [] }: Partial<Known>) {
  // New and changed editions have separate keys, and a change passes its id and version along, as
  // in 12/3. A player count that is absent or 0 becomes 5 at the lower end and 7 at the upper.
  const { form, isTouched, clear, done } = useKept<Draft>(
    before ? 'changedEdition' : 'newEdition',
    () => ({
      boardName: before?.name ?? '',
      iconPath: before?.image ?? '',
      rangeValue: [Number(before?.min_player) || 5, Number(before?.max_player) || 7],
      roles: roles.map(reduced),
      orders: before ? handMade(before, roles) : null,
    }),
    before && `${before.id}/${before.version}`,
  )

  // The ids are held as numbers, so a lookup has to use a number, too.
  const selected = computed(() => new Set(form.roles.map(({ id }) => Number(id))))
  // Measured at the upper end of the range: for 5 to 7 players the roles have to be enough for
  // seven.
  const missing = computed(() => lacking(form.rangeValue[1], form.roles))

  function select(role: Picked) {
    // A string is the reason for a refusal, and the draft then stays as it was.
    const roles = toggled(form.roles, role)
    if (typeof roles === 'string') return toast(roles)
    form.roles = roles
    // Asked before orders is cleared, so that only somebody who had arranged the nights by hand
    // hears of it.
    if (form.orders) toast('角色变了，夜间行动顺序已重新排好')
    form.orders = null
  }
  const drop = (id: number) => {
    const role = form.roles.find((held) => Number(held.id) === id)
    if (role) select(role)
  }
  // select would take out a role that is already held, so a role that comes in is checked against
  // selected first. Emptying createdRole keeps the next editor from taking it in again; the
  // watcher then runs with undefined and stops at once.
  function takeIn(role: Picked | undefined) {
    if (!role) return
    createdRole.value = undefined
    if (!selected.value.has(Number(role.id))) select(role)
  }
  // A role may have been made before this editor opened, hence the immediate run. It needs
  // selected and select at once, so it has to stay below them.
  watch(createdRole, takeIn, { immediate: true })

  const nights = computed((): Record<'first' | 'other', NightOrderItem[]> => {
    const { orders, roles } = form
    return orders ? { first: findRoles(roles, orders.first), other: findRoles(roles, orders.other) } : nightOrders(roles)
  })
  function keepOrder({
    first_night_seq_list: first,
    other_night_seq_list: other,
    if_change_night_action_roles,
    if_save,
  }: NightOrderResult) {
    // Both flags are needed: an order that was looked at but not changed stays null and goes on
    // following the roles.
    if (if_save && if_change_night_action_roles)
      form.orders = { first: first.map(({ id }) => Number(id)), other: other.map(({ id }) => Number(id)) }
  }

  const send = useSending('edition.jpg')
  async function store(): Promise<boolean> {
    const image = await send(form.iconPath)
    // Stops before anything is sent to the service; an empty image is not undefined and goes
    // through.
    if (image === undefined) return false
    // Both orders are sent even when they are those of the book, which is why handMade compares
    // them when the edition is opened again.
    const draft = {
      name: form.boardName,
      image,
      role_string: idsOf(inGroups(form.roles)),
      story: before?.story ?? '',
      first_night_action_order: idsOf(nights.value.first),
      other_night_action_order: idsOf(nights.value.other),
      min_player: form.rangeValue[0],
      max_player: form.rangeValue[1],
    }
    const failure = '保存失败，内容还在，请检查网络后重试'
    const reply = await granted(
      before ? API.myCommon.borad_edition({ id: Number(before.id), ...draft }) : API.myCommon.addEdition(draft),
      '保存失败，请重试',
      failure,
    )
    if (!reply) return false
    done()
    toastDone(reply.message || '保存成功')
    if (!before) useWorks().fresh = MADE_EDITIONS
    // Not awaited, and its failure is swallowed: the edition is stored by now, and a list that
    // does not load must not make the save look failed.
    void useBoard()
      .fetch_edition_list()
      .catch(() => {})
    return true
  }

  let isSaving = false
  /** Answers whether the service has it. Whatever goes wrong is told, and nothing is lost by it. */
  async function save(): Promise<boolean> {
    if (isSaving) {
      toast('请勿重复保存')
      return false
    }
    isSaving = true
    // finally also runs when store rejects; otherwise isSaving would stay true and each later
    // attempt would be refused.
    return store().finally(() => (isSaving = false))
  }

  return { form, isTouched, clear, selected, missing, select, drop, nights, keepOrder, save }
}
