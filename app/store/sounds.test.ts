/*
 * Checks the order, volume and start times of cues, with the platform's sound replaced by spies. A
 * faked effect lasts until the test ends it through `endings`, so each case decides when the next
 * cue may begin.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { sound } from '@/platform/sound'
import { storage } from '@/platform/storage'
import { goIn, goOut } from '@/rooms/session/companions'
import { useSounds } from './sounds'

const files = (...names: string[]) => names.map((name) => `_doc/gamecMusic/${name}.mp3`)
/**
 * Lets pending promise callbacks run, so that `playEach` gets past its `await` before the test
 * looks.
 */
const soon = () => vi.advanceTimersByTimeAsync(0)

let sounds: ReturnType<typeof useSounds>
/** Ends the sound that plays under this id. */
let endings: Record<number, () => void>
let played: string[]
let begun: (number | undefined)[]
beforeEach(() => {
  vi.restoreAllMocks()
  vi.useFakeTimers()
  storage.clear()
  setActivePinia(createPinia())
  sounds = useSounds()
  endings = {}
  played = []
  begun = []
  vi.spyOn(sound, 'setMusicVolume').mockReturnValue()
  vi.spyOn(sound, 'stopMusic').mockReturnValue()
  vi.spyOn(sound, 'stopAllEffects').mockReturnValue()
  // Cues share id 1 and single sounds use id 2, so a newer cue overwrites the ending of the one
  // before. Each reports a length of 1000.
  vi.spyOn(sound, 'playEffect').mockImplementation(({ id, address, volume, due }) => {
    begun.push(due)
    played.push(`${/(\w+)\.mp3/.exec(address)![1]} ${volume}`)
    return new Promise((done) => (endings[id] = () => done(1000)))
  })
})

it('cues play one after the other, whatever else is heard, as loudly as the phone keeps it for the room', async () => {
  storage.set('rooomStorageInfo', { soundEffectVolume: 40 })
  goIn({ gameName: 'game_dvn', gameId: 70, roomId: 1234 })
  expect(sound.setMusicVolume).toHaveBeenLastCalledWith(40)
  void sounds.playInTurn(files('3', 'timing'))
  sounds.play(files('click')[0]!)
  endings[2]!()
  await soon()
  expect(played).toEqual(['3 40', 'click 40'])
  endings[1]!()
  await soon()
  expect(played.at(-1)).toBe('timing 40')
})

it('cues begin by the clock where phones speak together', async () => {
  void sounds.playInTurn(files('close', 'open'), 50_000)
  endings[1]!()
  await soon()
  // The second start is 50000 + 1000 for the length + 150 for the pause between.
  expect(begun).toEqual([50_000, 51_150])
})

it('cues give way to newer ones, and to the end of the room', async () => {
  void sounds.playInTurn(files('day', 'xiaoniao'))
  // Held here because the next list puts its own ending under id 1.
  const cut = endings[1]!
  void sounds.playInTurn(files('night', 'end'))
  cut()
  await soon()
  expect(played).toEqual(['day 100', 'night 100'])
  // Leaving starts an empty list, which raises the list number: when "night" ends, its loop
  // returns before "end".
  goOut()
  endings[1]!()
  await soon()
  expect(played.length).toBe(2)
})
