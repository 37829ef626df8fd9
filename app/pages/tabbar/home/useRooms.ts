import { shallowRef } from 'vue'
import * as API from '@/api'
import { isDone } from '@/api/granted'
import { isSame } from '@/utils/same'
import { drawn, within } from '@/utils/time'
import type { RoomCard } from '../../../../protocol/records'

const FRIENDS = 1
const HOT = 2

/** A long list grows by so many rooms at a time, which is what a cheap phone builds without a halt. The first ones fill the page. */
const AT_ONCE = 4

async function ask(firendStatus: 1 | 2): Promise<RoomCard[]> {
  const { error, zroomList = [] } = await API.game.checkFriendKorvane({ firendStatus, page: 1 })
  if (!isDone({ error })) throw new Error(error.usermsg)
  return zroomList
}

/** Rooms that look as before stay the same objects, so that only changed ones are drawn again. */
function settle(known: RoomCard[], fresh: RoomCard[]): RoomCard[] {
  const before = new Map(known.map((room) => [room.zroom_id, room]))
  return fresh.map((room) => {
    const old = before.get(room.zroom_id)
    return old && isSame(old, room) ? old : room
  })
}

/** The rooms where friends play, and those where much is going on. */
export function useRooms() {
  const friends = shallowRef<RoomCard[]>([])
  const hot = shallowRef<RoomCard[]>([])
  const loading = shallowRef(false)
  /** The last load brought no list: what was there before still stands. */
  const failed = shallowRef(false)

  async function load() {
    if (loading.value) return
    loading.value = true
    try {
      const [theirs, others] = await Promise.all([ask(FRIENDS), ask(HOT)])
      friends.value = settle(friends.value, theirs)
      for (let many = hot.value.length || AT_ONCE; many < others.length; many += AT_ONCE) {
        hot.value = settle(hot.value, others.slice(0, many))
        // A phone that is put away draws nothing: it must not keep old rooms for whoever comes back.
        await within(100, drawn())
      }
      hot.value = settle(hot.value, others)
      failed.value = false
    } catch {
      failed.value = true
    } finally {
      loading.value = false
    }
  }

  return { friends, hot, loading, failed, load }
}
