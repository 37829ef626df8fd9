/*
 * Drives the voice store through the room's own hooks, with a fake engine in place of a real one.
 * goIn, follow and goOut reach the store as they do in a room, while direct calls stand for what
 * the player taps and the fake's listener for what the engine reports. Each test compares what the
 * store shows with what the engine was told, since the two must not drift apart. Time is faked, so
 * joins and the delayed reopening of the microphone move on only when `soon` is awaited.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as API from '@/api'
import { questions } from '@/components/kit/dialogs'
import { shownToast } from '@/components/kit/toast'
import { storage } from '@/platform/storage'
import { createFake } from '../../tests/unit/voice'
import { follow, goIn, goOut } from '@/rooms/session/companions'
import { nowhere } from '@/rooms/session/scene'
import type { SeatEntry } from '../../protocol/records'
import { mic, useAgora } from './agora'
import { useMyPublic } from './my_public'

/**
 * The speaking right is all that the store's `follow` reads of a seat.
 */
const player = (canSpeak: 0 | 1) => ({ userGame: { canSpeak } }) as SeatEntry
const ok = { errno: 200, errmsg: '', usermsg: '' }
const place = { gameName: 'game_dvn', gameId: 70, roomId: 1234 } as const
/**
 * The id is a string in the form that `follow` builds from room and place. Only a numeric id, the
 * room's own, is skipped when the player is already there.
 */
const privateRoom = { name: '酒馆', icon: '', channel_id: '1234-1', seq_array: [3] }

let voice: ReturnType<typeof useAgora>
let fake: ReturnType<typeof createFake>
/**
 * Even with 0 milliseconds this lets pending promises settle, which a join needs for its token and
 * its answer.
 */
const soon = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)
const says = () => shownToast.value?.text

beforeEach(() => {
  vi.restoreAllMocks()
  vi.useFakeTimers()
  storage.clear()
  shownToast.value = undefined
  setActivePinia(createPinia())
  useMyPublic().setUserInfo({ userBase: { korvaneId: 10001 } })
  vi.spyOn(API.user, 'getAgoraToken').mockResolvedValue({ error: ok, accessToken: 'in' })
  fake = createFake()
  voice = useAgora()
  // Set before anybody enters: initRtc keeps an engine that is there and creates one only without
  // it.
  voice.setRtc(fake.engine)
})
afterEach(() => goOut())

const enter = async () => {
  goIn(place)
  await soon()
}

describe('a channel', () => {
  // Joining closes the microphone first and sets the bare id; the name and seats of the private
  // room follow once the join is through.
  it('is that of the room, or a private one, and ends with the room', async () => {
    await enter()
    expect([fake.inChannel, voice.channelSelf.channel_id, voice.isChannelSwitching]).toEqual([true, 1234, false])
    voice.setMicroPhone(mic.on)
    await voice.setJoinChannelSelf(privateRoom)
    expect(voice.channelSelf).toEqual(privateRoom)
    expect([voice.microPhone, fake.recording]).toEqual([mic.off, false])
    expect(API.user.getAgoraToken).toHaveBeenLastCalledWith({ uid: 10001, channelName: '1234-1' })
    voice.setMicroPhone(mic.on)
    goOut()
    expect([fake.inChannel, fake.recording, voice.microPhone, voice.channelSelf.channel_id]).toEqual([false, false, mic.off, ''])
  })

  it('tells of a failure, and lets the player go on', async () => {
    fake.works = Promise.resolve(false)
    await enter()
    expect([voice.isChannelSwitching, says()]).toEqual([false, '语音连接失败，正在重试'])
  })

  // The first join hangs, so the channel still counts as switching and the microphone is refused.
  // The second join raises the `move` counter; when the first one fails at last, its number is out
  // of date and it neither toasts nor touches the channel.
  it('belongs to the last one who moved: a slow way into an earlier one changes nothing', async () => {
    let arrive!: (joined: boolean) => void
    fake.works = new Promise((joined) => (arrive = joined))
    await enter()
    voice.setMicroPhone(mic.on)
    expect([voice.microPhone, says()]).toEqual([mic.off, '正在切换频道，请稍候'])
    fake.works = Promise.resolve(true)
    await voice.setJoinChannelSelf(privateRoom)
    shownToast.value = undefined
    arrive(false)
    await soon()
    expect([voice.channelSelf, says()]).toEqual([privateRoom, undefined])
  })
})

// While the voice is elsewhere, choosing a channel only records it, and tapping the microphone
// asks the question again. Saying yes then joins the channel recorded last, here 1234-1, not the
// one that was left.
it('a voice that has gone to another window stays there until it is asked back', async () => {
  await enter()
  voice.setMicroPhone(mic.on)
  fake.engine.leaveChannel()
  fake.listener.onElsewhere?.()
  expect([voice.microPhone, questions[0]?.title]).toEqual([mic.off, '语音已转到另一个窗口'])
  questions[0]!.answer(false)
  await voice.setJoinChannelSelf(privateRoom)
  expect(fake.inChannel).toBe(false)
  // An open microphone that nobody hears would be a lie.
  voice.setMicroPhone(mic.on)
  expect(fake.recording).toBe(false)
  questions[0]!.answer(true)
  await soon()
  expect([fake.inChannel, voice.channelSelf.channel_id]).toEqual([true, '1234-1'])
  voice.setMicroPhone(mic.on)
  expect(fake.recording).toBe(true)
})

describe('the microphone', () => {
  beforeEach(enter)

  it.each([
    ['off', mic.off, mic.off, false],
    ['on', mic.on, mic.on, true],
    ["another's turn", mic.notMyTurn, mic.notMyTurn, false],
    ['a ban that is over', mic.lifted, mic.off, false],
  ])('%s', async (_name, asked, shown, recording) => {
    // Starts from another state where it can, because asking for the code already shown returns
    // early and would prove nothing.
    voice.setMicroPhone(asked === mic.on ? mic.off : mic.on)
    voice.setMicroPhone(asked)
    await soon()
    expect([voice.microPhone, fake.recording]).toEqual([shown, recording])
  })

  // A restore keeps the button on while the engine is closed, and reopens after 100 ms. Closing
  // clears that timer; a restore on a closed microphone sets a new one, which finds it off and
  // opens nothing.
  it('goes off and on again for a phone that slept, unless it was closed meanwhile', async () => {
    voice.setMicroPhone(mic.on)
    voice.setMicroPhone(mic.restore)
    expect([voice.microPhone, fake.recording]).toEqual([mic.on, false])
    await soon(100)
    expect(fake.recording).toBe(true)
    voice.setMicroPhone(mic.restore)
    voice.setMicroPhone(mic.off)
    voice.setMicroPhone(mic.restore)
    await soon(100)
    expect(fake.recording).toBe(false)
  })

  // During a ban every wish but `lifted` turns into `banned`, which is already shown, so nothing
  // happens and no second toast comes. Leaving the room lifts the ban.
  it('stays closed during a ban, says so once, and is free again in the next room', async () => {
    voice.setMicroPhone(mic.on)
    voice.setMuteSpeech(true)
    expect([voice.microPhone, fake.recording, says()]).toEqual([mic.banned, false, '您已经被禁用发言'])
    shownToast.value = undefined
    for (const asked of [mic.off, mic.on, mic.notMyTurn, mic.restore]) voice.setMicroPhone(asked)
    await soon(100)
    expect([voice.microPhone, fake.recording, says()]).toEqual([mic.banned, false, undefined])
    goOut()
    await enter()
    voice.setMicroPhone(mic.on)
    expect(fake.recording).toBe(true)
  })

  // The turn is compared by phase, or by game where microphones stay open. From 4000 to 5000 it
  // therefore changes only in the first case; going from game 70 to 71 changes it in both.
  it.each([
    [undefined, mic.off],
    [true, mic.on],
  ] as const)('begins each phase closed; where microphones stay open (%s), only each game', (micStaysOpen, then) => {
    const room = { roomId: place.roomId, isWatching: false, scene: { ...nowhere, maySpeak: true, micStaysOpen } }
    follow({ ...room, gameId: 70, phase: 4000 })
    voice.setMicroPhone(mic.on)
    follow({ ...room, gameId: 70, phase: 5000 })
    expect(voice.microPhone).toBe(then)
    follow({ ...room, gameId: 71, phase: 1000 })
    expect(fake.recording).toBe(false)
  })

  // Lifting the ban sets the microphone to off for a moment, and the changed turn then makes it
  // notMyTurn. Once speaking is allowed it goes to off, not on: opening is left to the player.
  it('waits for its turn when a ban ends while nobody may speak, or somebody else does', () => {
    const night = { ...place, phase: 6000, isWatching: false, scene: nowhere }
    follow({ ...night, self: player(0) })
    expect(voice.microPhone).toBe(mic.banned)
    follow({ ...night, self: player(1) })
    expect(voice.microPhone).toBe(mic.notMyTurn)
    follow({ ...night, self: player(1), phase: 7000, scene: { ...nowhere, maySpeak: true } })
    expect(voice.microPhone).toBe(mic.off)
  })

  // The engine's refusal arrives as a rejected promise, hence the wait. A microphone lost later
  // takes the same path through microphoneFailed.
  it('never shows itself open when the system gives none, or takes it away', async () => {
    fake.microphoneWorks = false
    voice.setMicroPhone(mic.on)
    await soon()
    expect([voice.microPhone, says()]).toEqual([mic.off, '麦克风打不开，请检查是否被其他应用占用'])
    fake.microphoneWorks = true
    voice.setMicroPhone(mic.on)
    fake.listener.onMicrophoneLost?.()
    expect(voice.microPhone).toBe(mic.off)
  })
})

describe('hearing', () => {
  // The store begins with `all`, and a repeated wish is dropped. `none` mutes everybody, and a
  // number then opens that one player on top of it.
  it('follows the turn', async () => {
    await enter()
    voice.setSubscribeAudioStatus('none')
    voice.setSubscribeAudioStatus('10002')
    expect(fake.muted).toEqual({ all: true, 10002: false })
    voice.setSubscribeAudioStatus('all')
    expect(fake.muted).toEqual({ all: false })
  })

  // Stored before entering, since the settings are applied on the way in. A muted player gets
  // volume 0 and an unmuted one 100; `abc` and 0 are no positive numbers and are skipped.
  it('applies what the phone keeps for this room', async () => {
    storage.set('rooomStorageInfo', { callVolume: 40, userMuteMap: { 10002: true, 10003: false, abc: true, 0: true } })
    await enter()
    expect([fake.volume, fake.volumes]).toEqual([40, { 10002: 0, 10003: 100 }])
  })

  // The engine reports 80 for the player both times, but it counts only with the microphone on.
  // The others are replaced as a whole, so 10002 is gone after the second report.
  it('shows who speaks, and nobody with a closed microphone', async () => {
    await enter()
    fake.listener.onVolumes?.(80, { 10002: 30, 10003: 0 })
    expect(voice.allVolume).toEqual({ self: 0, 10002: 30, 10003: 0 })
    voice.setMicroPhone(mic.on)
    fake.listener.onVolumes?.(80, { 10003: 5 })
    expect(voice.allVolume).toEqual({ self: 80, 10003: 5 })
  })
})
