// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { AGAIN } from './platform/lastingSocket'
import { storage } from './platform/storage'
import { socket } from './socket'

afterEach(() => {
  socket.close()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('a phone connects only once it can take notices, and not at all if the player has left by then', async () => {
  vi.useFakeTimers()
  const connect = vi.fn(function () {
    return Object.assign(new EventTarget(), { close() {} })
  })
  vi.stubGlobal('WebSocket', connect)
  storage.set('uid', 'me')
  // Each failed import is caught inside open(), which waits AGAIN and tries once more, so no
  // connection is attempted yet.
  const fail = vi.fn(() => {
    throw new Error('The script did not arrive')
  })
  vi.doMock('./start/notices', fail)
  void socket.open()
  await vi.waitFor(() => expect(fail).toHaveBeenCalled())
  await vi.advanceTimersByTimeAsync(0)
  expect(connect).not.toHaveBeenCalled()
  // Forgets the failed import, so that the loop still running in the first open() gets the empty
  // module at its next try.
  vi.resetModules()
  vi.doMock('./start/notices', () => ({}))
  await vi.waitFor(() => expect(connect).toHaveBeenCalledTimes(1), { timeout: 10 * AGAIN, interval: AGAIN })

  // close() raises the count while this open() still awaits its import, so isWanted() is false
  // afterwards and the number of connections stays at 1.
  const opening = socket.open()
  socket.close()
  await opening
  expect(connect).toHaveBeenCalledTimes(1)
})
