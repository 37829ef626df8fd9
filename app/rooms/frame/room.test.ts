// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, effectScope, h, nextTick, reactive, type Ref, shallowRef } from 'vue'
import { voiceRoom } from '@/rooms/korvane/korvane'
import { sampleStatus } from '../../../tests/unit/sample'
import { useMyGame } from '@/store/my_game'
import { useMyPublic } from '@/store/my_public'
import { roomInvitation } from './invitation'
import { maskOf, type Overlay, provideOverlays, useMask } from './overlays'
import StartAnime from './StartAnime.vue'
import { useDue } from './useDue'
import { provideRoom, storedRoom } from './useRoom'

// A new store for each test: what one test puts into it would otherwise reach the next.
beforeEach(() => setActivePinia(createPinia()))

const panel = (more: Partial<Overlay> = {}): Overlay => ({ close() {}, ...more })

describe('the mask of a room', () => {
  it.each([
    ['a sheet', [panel()], 49, 'var(--scrim)'],
    ['a panel for which seats are picked', [panel(), panel({ select_person: true })], 7, 'var(--scrim)'],
    ['a wheel that dims nothing', [panel(), panel({ transparent: true })], 49, 'transparent'],
  ])('%s', (_name, open, zIndex, background) => expect(maskOf(new Set(open))).toEqual({ zIndex, background }))

  it('closes every open panel, and goes with them', async () => {
    const open = [shallowRef(true), shallowRef(true), shallowRef(false)]
    const Panel = defineComponent(
      (props: { open: Ref<boolean> }) => {
        useMask(props.open, { close: () => (props.open.value = false) }, shallowRef(null))
        return () => h('i')
      },
      { props: ['open'] },
    )
    const Room = defineComponent((_props, { expose }) => {
      const overlays = provideOverlays()
      expose(overlays)
      // The ref itself goes down as a prop, and props don't unwrap it, so a panel that closes
      // writes into the array above.
      return () => open.map((one) => h(Panel, { open: one }))
    })
    const { vm } = mount(Room)
    const { isMasked, closeAll } = vm as unknown as ReturnType<typeof provideOverlays>
    await flushPromises()
    expect(isMasked).toBe(true)
    closeAll()
    await flushPromises()
    expect(open.map(({ value }) => value)).toEqual([false, false, false])
    // Read anew through `vm`: the `isMasked` taken out above is a plain boolean from before the
    // closing, and would still be true.
    expect((vm as unknown as { isMasked: boolean }).isMasked).toBe(false)
  })
})

describe('the start animation', () => {
  it.each([
    ['shows when the game starts, and goes with the next phase', [1000, 1500, 2000], 0, [false, true, false]],
    ['goes by itself after six seconds', [1000, 1500], 6000, [false, false]],
    ['leaves whoever comes in later alone', [0, 1500], 0, [false, false]],
  ])('%s', async (_name, phases, wait, shown) => {
    vi.useFakeTimers()
    const store = useMyGame()
    const enter = (status: number) => status && store.applyStatus(sampleStatus({ game: { status } }))
    const Room = defineComponent(() => (provideRoom(storedRoom(voiceRoom)), () => h(StartAnime)))
    // The first phase is there before the room is mounted, and the loop applies it once more. A 0
    // applies no status at all, so in the last case 1500 is the first that the room hears of, and
    // nothing shows.
    enter(phases[0]!)
    const room = mount(Room, { global: { stubs: { transition: true } } })
    const seen: boolean[] = []
    for (const phase of phases) {
      enter(phase)
      // Even a wait of 0 lets pending promises run, so the change is drawn before the alert is
      // looked for.
      await vi.advanceTimersByTimeAsync(wait)
      seen.push(room.find('[role=alert]').exists())
    }
    vi.useRealTimers()
    expect(seen).toEqual(shown)
  })
})

it('a sheet of a game opens when it is due; opened by the player, it leaves when something else is', async () => {
  const scene = reactive({ panel: 'role' as string | undefined })
  const open = effectScope().run(() => useDue({ scene } as never, 'role'))!
  const seen = [open.value]
  // For the sheet 'role', undefined after 'role' closes it and 'vote' closes what the player
  // reopened. Undefined after 'vote' changes nothing, so the last reopening stands.
  for (const panel of [undefined, 'vote', undefined]) {
    scene.panel = panel
    await nextTick()
    seen.push(open.value)
    open.value = true
  }
  expect(seen).toEqual([true, false, false, true])
})

it('a countdown begins with the seconds that there are, and ends in time', async () => {
  vi.useFakeTimers({ now: 1_000_000 })
  // Made before the status is applied, so the countdown has to start from a change of the scene's
  // end.
  const room = effectScope().run(() => storedRoom(voiceRoom))!
  useMyGame().applyStatus(sampleStatus({ game: { overTime: 1015 } }))
  const seen: number[] = []
  // The clock starts at 1000 seconds and the end is 1015. The looks come after 0.1, 1.1, 14.6 and
  // 15.6 seconds; at 14.6 the 0.3 held back leaves 0.1, which rounds up to 1.
  for (const wait of [100, 1000, 13_500, 1000]) {
    await vi.advanceTimersByTimeAsync(wait)
    seen.push(room.seconds)
  }
  vi.useRealTimers()
  expect(seen).toEqual([15, 14, 1, 0])
})

it('an invitation names the room and its sender, but no account', () => {
  const store = useMyGame()
  store.$patch({ roomId: 1234 })
  useMyPublic().setUserInfo({ userBase: { korvaneId: 10086 } })
  store.applyStatus(sampleStatus({ zroom: { roleConfig: { max: 10 } } }))
  const { title, text, url } = roomInvitation(storedRoom(voiceRoom))
  expect([title, text]).toEqual(['来陪我一起Korvane', '房间号1234，Korvane10人局精彩对决，就差你了，点我加入>>'])
  // Parameters of a link are texts, hence the quoted numbers. The link may carry more than these
  // three.
  expect(Object.fromEntries(new URL(url).searchParams)).toMatchObject({ uId: '10086', roomId: '1234', typeNmae: 'gameA' })
})
