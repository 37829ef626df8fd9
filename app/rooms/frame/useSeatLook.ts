import { computed, type Ref } from 'vue'
import { useAgora } from '@/store/agora'
import type { SeatEntry } from '../../../protocol/records'
import { kindsByRoute, LEADER } from '../../../protocol/rooms'
import { type Dress, HOST, pictureOf, rings, type SeatLook, signs, type Tag } from './look'
import { useStage } from './moment'
import { steady } from './steady'
import { useRoom } from './useRoom'

const YOU: Tag = { name: '你', color: 'var(--lamp)' }

/** How a taken seat looks: the player's own picture, what the lobby and the game show of them, and what the page adds by `dress`. */
export function useSeatLook(player: Ref<SeatEntry | undefined>, dress: () => Dress | undefined) {
  const room = useRoom()
  const voice = useAgora()
  const { moment } = useStage()
  const isWaiting = computed(() => !room.game.isRunning)
  const speaks = computed(() => player.value !== undefined && voice.volumeOf(player.value) > 0)

  const base = (seat: SeatEntry): SeatLook => ({
    ...pictureOf(seat),
    svga_speak: seat.userBase.equipMicrophoneEffects,
    user_name: seat.userBase.nickName,
    seq_id: seat.userGame.seqId === LEADER ? -1 : seat.userGame.seqId,
    is_offline: seat.userGame.isOffline === 1 && !speaks.value,
  })

  /** Marks of the waiting room: who leads, who is ready, and where the player sits. */
  const lobby = ({ isHost, isSelf, userGame }: SeatEntry): SeatLook => {
    const tags = isWaiting.value && isSelf ? [YOU] : undefined
    if (userGame.seqId === LEADER) return { user_identity: '神王说书人', user_identity_color: HOST.color, tags }
    if (!isWaiting.value) return {}
    return {
      tags,
      ...(isHost ? { user_identity: HOST.name, user_identity_color: HOST.color } : userGame.isReady && { signs: [signs.ready] }),
    }
  }

  const look = steady((): SeatLook => {
    if (!player.value) return {}
    const { type, status } = room
    const looks = [base(player.value), lobby(player.value), status && type.dress?.(player.value, status), dress()?.(player.value)]
    const told = moment.value?.dress?.(player.value)
    // A great moment sends away whatever else hangs on the seats.
    if (told?.light) return { ...Object.assign({}, ...looks, told), ring: told.ring, signs: told.signs ?? [], tags: told.tags ?? [] }
    // Signs and tags come from all of them. Three signs fit, those of the player's present choice first.
    const own: SeatLook = Object.assign({}, ...looks, told, {
      signs: looks
        .toReversed()
        .flatMap((part) => part?.signs ?? [])
        .slice(0, 3),
      tags: looks.flatMap((part) => part?.tags ?? []),
    })
    // Where a role has taken its place, a tag goes on saying whose room it is, unless only the host can have that role.
    const isTold = own.user_identity === HOST.name || own.tags?.includes(HOST) || kindsByRoute[room.kind].leader === 'host'
    if (isWaiting.value && player.value.isHost && !isTold) own.tags = [HOST, ...(own.tags ?? [])]
    const ring = own.ring ?? (speaks.value && !own.svga_speak ? 'speaking' : player.value.isSelf ? 'self' : undefined)
    return { ...own, ring, if_mask: own.if_mask || own.is_offline, svga_speak_show: speaks.value }
  })
  /** Whoever speaks keeps the ring of their own: the voice goes around it. */
  const ring = computed(() => {
    const { ring: own } = look.value
    const lines: [width: number, colour?: string][] =
      own === 'speaking' && player.value?.isSelf
        ? [
            [7, rings.self],
            [13, rings.speaking],
          ]
        : [[7, own && rings[own]]]
    return own && lines.map(([width, colour]) => `0 0 0 calc(${width} * var(--rpx)) ${colour}`).join()
  })
  /** What the picture shows. Ring, signs and tags are drawn around it. */
  const picture = computed(() => {
    const { ring: _ring, signs: _signs, tags: _tags, light: _light, pops: _pops, isInTeam: _isInTeam, ...view } = look.value
    return { shadow: ring.value, ...view }
  })

  return { look, picture, speaks }
}
