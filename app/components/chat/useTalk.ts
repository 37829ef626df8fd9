import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { useKept } from '@/composables/useKept'
import { listening, onReturn } from '@/connection'
import { onHide, onShow } from '@/page'
import { newId } from '@/platform/device'
import { useDialogue } from '@/store/dialogue'
import { merged } from './lines'
import { clearTalk, keepMessages, lastHeard, lookAt, lookAway, openPage, putTalk } from './talks'

/** As many messages come at a time. */
const PAGE = 15
const LOST = '发送失败，请检查网络！'

/** The private talk with somebody, by their public number, for as long as its page is open. */
export function useTalk(other: number) {
  const { chatList } = useDialogue()
  const to = { receiver_id: other, talk_type: 1 }

  const messages = computed(() => chatList[other] ?? [])
  /** The beginning is here. */
  const ended = shallowRef(false)

  /** What comes after the page has closed is dropped: somebody else may use the phone by then. */
  let gone = false
  const close = openPage(other)
  onScopeDispose(() => {
    gone = true
    close()
  })

  const read = async (record_id: number) => {
    const page = dataOf(await API.chat.ServeTalkRecords({ ...to, record_id }).catch(() => undefined))
    return gone ? undefined : page?.rows
  }

  let loaded = 0
  /** How far back the newest messages have to reach, until they have come. */
  let wanted: number | undefined
  /**
   * Reads the newest messages. Where they don't reach back to the last one before which none is missing, the talk begins anew:
   * no gap goes unseen. The own messages tell nothing of that, for they come back with their reply.
   */
  async function load() {
    const edge = (wanted ??= Math.max(loaded, lastHeard(other)))
    const rows = await read(0)
    if (!rows) return
    wanted = undefined
    const isWhole = rows.some(({ id }) => id <= edge)
    ended.value = rows.length < PAGE || (isWhole && ended.value)
    chatList[other] = merged(isWhole ? messages.value : messages.value.filter(({ id }) => id > edge), rows)
    loaded = rows[0]?.id ?? edge
  }

  let loading = false
  let wantsOlder = false
  async function older() {
    const first = messages.value[0]?.id
    if (loading || ended.value || !first) return
    loading = true
    const rows = await read(first)
    loading = false
    wantsOlder = !rows
    // Meanwhile the talk may have been cleared, or have begun anew.
    if (!rows || messages.value[0]?.id !== first) return
    ended.value = rows.length < PAGE
    chatList[other] = merged(messages.value, rows)
  }

  /** A half-written line waits on the phone, and with it the id of its sending, so that a second try makes no second message. */
  const { form } = useKept(`talk ${other}`, () => ({ text: '', sent: { id: '', text: '' } }))
  let sending = false
  async function say() {
    const text = form.text.trim()
    if (!text || sending) return
    sending = true
    if (form.sent.text !== text) form.sent = { id: newId(), text }
    const reply = await granted(API.chat.getSendUserChat({ ...to, text, requestId: form.sent.id }), '发送失败', LOST)
    sending = false
    const message = dataOf(reply)
    if (!message) return
    form.sent = { id: '', text: '' }
    if (form.text.trim() === text) form.text = ''
    if (!gone) keepMessages(other, [message])
  }

  const clear = async () => void ((await clearTalk(other)) && (ended.value = true))

  /** Who it is with. A link may lead to somebody who doesn't stand in the list yet. */
  const talk = computed(() => useDialogue().records.find(({ receiver_id }) => receiver_id === other))
  async function meet() {
    if (talk.value) return
    const opened = dataOf(await granted(API.chat.createChat({ receiver_id: other }), '暂时不能聊天，请稍后再试'))
    if (opened && !gone) putTalk(opened)
  }

  void meet()
  void load()
  watch(listening, (stands) => stands && load())
  onReturn(() => {
    if (wanted !== undefined || !listening.value) void load()
    if (wantsOlder) void older()
  })
  onShow(() => lookAt(other))
  onHide(() => lookAway(other))

  return { talk, messages, ended, form, older, say, clear }
}
