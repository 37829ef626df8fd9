/*
 * Loads rooms through useRooms with a stubbed API and checks that the batched list still gets
 * complete.
 */
import { expect, it, vi } from 'vitest'
import '../../../../tests/unit/browser'

const API = await import('@/api')
const { useRooms } = await import('./useRooms')

it('has all rooms for whoever comes back, although a phone that was put away draws nothing meanwhile', async () => {
  // No frame callback ever runs, so load must get past its waits between batches of 4, 8 and 9
  // rooms without one.
  vi.stubGlobal('requestAnimationFrame', () => 0)
  const zroomList = Array.from({ length: 9 }, (_room, at) => ({ zroom_id: at }))
  const error = { errno: 200, errmsg: '', usermsg: '' }
  vi.spyOn(API.game, 'checkFriendKorvane').mockImplementation(async ({ firendStatus }) => ({
    error,
    zroomList: firendStatus === 1 ? [] : (zroomList as never),
  }))
  const { hot, loading, load } = useRooms()
  void load()
  await expect.poll(() => [hot.value.length, loading.value]).toEqual([9, false])
})
