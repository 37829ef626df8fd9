import { computed, onScopeDispose, reactive, shallowRef, watch } from 'vue'
import * as API from '@/api'
import { dataOf, granted } from '@/api/granted'
import { LEADER } from '@/rooms/session/session'
import { listening } from '@/socket'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { pause } from '@/utils/time'
import type { GameLine, GamePartner } from '../../../../protocol/endpoints/chat'
import { keyOf, type TalkTip, unreadOf } from './chat'

const SECOND = 1000

/** The conversations of a running game. They stay up to date while nobody looks, so that the unread count is true. */
export function useGameChat() {
  const room = useMyGame()
  const dvn = useGameDvn()
  const isQuick = computed(() => room.gameName === 'game_dvn_ai')

  const partners = shallowRef<readonly GamePartner[]>([])
  const chosen = shallowRef<GamePartner>()
  /** The newest messages with the chosen partner, oldest first. */
  const talk = shallowRef<readonly GameLine[]>([])
  const tips = shallowRef<readonly TalkTip[]>([])
  const unread = computed(() => unreadOf(partners.value))

  let gone = false
  onScopeDispose(() => (gone = true))
  const isPast = (gId: number) => gone || room.gameId !== gId

  let asked = 0
  async function loadPartners() {
    const [gId, own] = [room.gameId, ++asked]
    dvn.setOnceGameChat(false)
    const list = dataOf(await (isQuick.value ? API.chat.getGameChatList : API.gameB.game_realList)({ gId }).catch(() => undefined))
    if (own !== asked || isPast(gId) || !list) return
    partners.value = isQuick.value ? list.filter(({ seq_id }) => Number(seq_id) !== LEADER) : list
  }

  const talkWith = ({ receiver_id, talk_type }: GamePartner) => ({ gId: room.gameId, receiver_id, talk_type })
  const isChosen = (partner: GamePartner) => Boolean(chosen.value && keyOf(chosen.value) === keyOf(partner))

  async function loadTalk() {
    const partner = chosen.value
    if (!partner) return
    const records = dataOf(await API.chat.getGameChatRecords(talkWith(partner)).catch(() => undefined))
    // Meanwhile the player may read another conversation.
    if (!gone && isChosen(partner) && records) talk.value = (records.rows ?? []).toReversed()
  }

  /** What is on screen is read. */
  async function markRead() {
    const partner = partners.value.find(isChosen)
    if (!partner || !Number(partner.unread_num)) return
    partners.value = partners.value.map((other) => (other === partner ? { ...other, unread_num: 0 } : other))
    await API.chat.setGameChatRead(talkWith(partner)).catch(() => {})
  }

  function select(partner: GamePartner | undefined) {
    if (!partner || !isChosen(partner)) talk.value = []
    chosen.value = partner
    void markRead()
    void loadTalk()
  }

  async function refresh() {
    await Promise.all([loadPartners(), loadTalk()])
    await markRead()
  }

  async function loadTips() {
    const { gameId: gId } = room
    const found = dataOf(await API.gameB.game_story_game_talk_tips({ gId }).catch(() => undefined))
    if (!isPast(gId) && found) tips.value = found
  }
  /**
   * A game begins or is joined, or the line to the service is back: whatever was written meanwhile is fetched.
   * Each phase lets the player write to others.
   */
  watch(
    () => [room.isStart && room.gameId, room.isStart && room.gameStatus, listening.value],
    ([runs]) => {
      if (runs) return void refresh()
      partners.value = []
      select(undefined)
    },
    { immediate: true },
  )
  watch(() => room.isStart && dvn.onceGameChat, (news) => news && refresh())
  /** Each night there is something else to tell. */
  watch(() => room.isStart && dvn.isStoryteller && !isQuick.value && room.currentRound, (round) => round !== false && loadTips(), { immediate: true })

  /** What is being written, to each partner apart: nobody reads what was meant for another. */
  const drafts = reactive<Record<string, string>>({})
  const draft = computed({
    get: () => (chosen.value && drafts[keyOf(chosen.value)]) ?? '',
    set: (text) => chosen.value && (drafts[keyOf(chosen.value)] = text),
  })
  const forgetDrafts = () => Object.keys(drafts).forEach((key) => delete drafts[key])

  let accepted = 0
  let sending = false
  /** One message a second; a quicker one waits its turn. What was not sent stays in the line. */
  async function send() {
    const [partner, text] = [chosen.value, draft.value]
    if (!partner || !text.trim() || sending) return
    sending = true
    try {
      await pause(Math.max(0, accepted + SECOND - Date.now()))
      if (!(await granted(API.chat.sendGameChatMessage({ ...talkWith(partner), text }), '发送失败', '发送失败'))) return
      accepted = Date.now()
      if (drafts[keyOf(partner)] === text) delete drafts[keyOf(partner)]
      await loadTalk()
    } finally {
      sending = false
    }
  }

  return { partners, chosen, talk, tips, unread, draft, forgetDrafts, select, isChosen, send }
}
