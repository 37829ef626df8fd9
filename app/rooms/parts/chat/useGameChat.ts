import { computed, onScopeDispose, reactive, type Ref, shallowRef, watch } from 'vue'
import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { merged } from '@/components/chat/lines'
import { listening } from '@/connection'
import { useMyGame } from '@/store/my_game'
import { useMyPublic } from '@/store/my_public'
import { pause } from '@/utils/time'
import type { GameLine, GamePartner } from '../../../../protocol/endpoints/chat'
import type { ImReply } from '../../../../protocol/replies'
import { keyOf, type TalkTip, unreadOf } from './chat'
import { onHeard } from './heard'

const SECOND = 1000

/** What a game knows of its private chat. */
export interface ChatSource {
  /** Whom the player can write to now. */
  partners(gId: number): Promise<ImReply<GamePartner[]>>
  /** Phrases for whoever leads; nothing for everybody else. */
  tips?(gId: number): Promise<ImReply<TalkTip[]>> | undefined
}

/** Phrases for whoever leads. They change with each round. */
function useTips(source: ChatSource, isPast: (gId: number) => boolean) {
  const store = useMyGame()
  const tips = shallowRef<readonly TalkTip[]>([])
  async function load() {
    const { gameId: gId } = store
    const found = dataOf(await source.tips?.(gId)?.catch(() => undefined))
    if (!isPast(gId) && found) tips.value = found
  }
  watch(
    () => store.isRunning && store.round,
    (round) => round !== false && load(),
    { immediate: true },
  )
  return tips
}

/** What is being written, to each partner apart: nobody reads what was meant for another. */
function useDrafts(chosen: Ref<GamePartner | undefined>) {
  const drafts = reactive<Record<string, string>>({})
  const draft = computed({
    get: () => (chosen.value && drafts[keyOf(chosen.value)]) ?? '',
    set: (text) => chosen.value && (drafts[keyOf(chosen.value)] = text),
  })
  /** What has been sent goes, unless it was changed meanwhile. */
  function forgetSent(partner: GamePartner, text: string) {
    if (drafts[keyOf(partner)] === text) delete drafts[keyOf(partner)]
  }
  const forgetDrafts = () => Object.keys(drafts).forEach((key) => delete drafts[key])
  return { draft, forgetSent, forgetDrafts }
}

/** The conversations of a running game. They stay up to date while nobody looks, so that the unread count is true. */
export function useGameChat(source: ChatSource) {
  const store = useMyGame()

  const partners = shallowRef<readonly GamePartner[]>([])
  const chosen = shallowRef<GamePartner>()
  /** The newest messages with the chosen partner, oldest first. */
  const talk = shallowRef<readonly GameLine[]>([])
  const unread = computed(() => unreadOf(partners.value))

  let gone = false
  onScopeDispose(() => (gone = true))
  const isPast = (gId: number) => gone || store.gameId !== gId
  const tips = useTips(source, isPast)
  const { draft, forgetSent, forgetDrafts } = useDrafts(chosen)

  let asked = 0
  async function loadPartners() {
    const [gId, own] = [store.gameId, ++asked]
    const list = dataOf(await source.partners(gId).catch(() => undefined))
    if (own !== asked || isPast(gId) || !list) return
    partners.value = list
  }

  const talkWith = ({ receiver_id, talk_type }: GamePartner) => ({ gId: store.gameId, receiver_id, talk_type })
  const isChosen = (partner: GamePartner) => Boolean(chosen.value && keyOf(chosen.value) === keyOf(partner))

  async function loadTalk() {
    const partner = chosen.value
    if (!partner) return
    const records = dataOf(await API.chat.getGameChatRecords(talkWith(partner)).catch(() => undefined))
    // Meanwhile the player may read another conversation.
    if (gone || !isChosen(partner) || !records) return
    const newest = records.rows?.[0]?.id ?? 0
    // Of what was here before, only what came while they were on their way: older lines may have a gap before these.
    talk.value = merged(
      talk.value.filter(({ id }) => id > newest),
      records.rows ?? [],
    )
  }

  const change = (partner: GamePartner, fields: Partial<GamePartner>) =>
    (partners.value = partners.value.map((other) => (keyOf(other) === keyOf(partner) ? { ...other, ...fields } : other)))

  /** Lines came while their conversation was open: the service hears that they were read once it closes. */
  let seen = false
  /** Marks the open conversation as read. */
  async function markRead() {
    const partner = partners.value.find(isChosen)
    if (!partner || !(partner.unread_num || seen)) return
    seen = false
    change(partner, { unread_num: 0 })
    await API.chat.setGameChatRead(talkWith(partner)).catch(() => {})
  }

  function select(partner: GamePartner | undefined) {
    if (seen) void markRead()
    if (!partner || !isChosen(partner)) talk.value = []
    chosen.value = partner
    void markRead()
    void loadTalk()
  }

  async function refresh() {
    await Promise.all([loadPartners(), loadTalk()])
    await markRead()
  }

  /**
   * A game begins or is joined, or the connection to the service is back: whatever was written meanwhile is fetched.
   * Each phase lets the player write to others.
   */
  watch(
    () => [store.isRunning && store.gameId, store.isRunning && store.phase, listening.value],
    ([runs]) => {
      if (runs) return void refresh()
      partners.value = []
      select(undefined)
    },
    { immediate: true },
  )
  onHeard(({ gId, data, ...from }) => {
    if (isPast(gId)) return
    const partner = partners.value.find((known) => keyOf(known) === keyOf(from))
    // Whoever could not be written to until now stands in a new list.
    if (!partner) return void loadPartners()
    const me = Number(useMyPublic().korvaneId)
    const others = data.filter(({ user_id }) => user_id !== me).length
    change(partner, { msg_text: data.at(-1)!.content, unread_num: isChosen(partner) ? 0 : partner.unread_num + others })
    if (!isChosen(partner)) return
    talk.value = merged(talk.value, data)
    seen ||= others > 0
  })

  let accepted = 0
  let sending = false
  /** One message a second; a quicker one waits its turn. What was not sent stays in the line. */
  async function say(text: string) {
    const partner = chosen.value
    if (!partner || !text.trim() || sending) return
    sending = true
    try {
      await pause(Math.max(0, accepted + SECOND - Date.now()))
      const said = dataOf(await granted(API.chat.sendGameChatMessage({ ...talkWith(partner), text }), '发送失败', '发送失败'))
      if (!said) return
      accepted = Date.now()
      forgetSent(partner, text)
      if (isChosen(partner)) talk.value = merged(talk.value, [said])
    } finally {
      sending = false
    }
  }

  const send = () => say(draft.value)

  return { partners, chosen, talk, tips, unread, draft, forgetDrafts, select, isChosen, say, send }
}
