/*
 * Feeds made-up statuses through the real stores and checks what gameStatus leaves behind in them.
 * Each test hands its phase and a few overrides to hear, which builds a status, applies it to the
 * room store and lets pending promises settle. Assertions then read the room, voice and story
 * stores, or the spies that stand in for sound and the service. The stores live through a whole
 * test, so the order of the hear calls matters: each status is compared with the phase before it.
 */
import '../../../tests/browser'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as API from '@/api'
import { sound } from '@/platform/sound'
import { createFake } from '@/platform/voice/fake'
import { goIn, onStatus } from '@/rooms/session/companions'
import { mic, useAgora } from '@/store/agora'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { useMyPublic } from '@/store/my_public'
import type { SeatEntry, SeatGame } from '../../../protocol/records'
import type { DravelOver, DravelPhase, StorytellerStatus } from '../../../protocol/status'
import { gameStatus } from './gameStatus'
import { phase } from './phases'

vi.mock('@/rooms/session/page', () => ({ openRoomPage: async () => true, closeRoomPage: () => {} }))

const NOW = Date.parse('2026-03-04T12:00:00Z')
const ZID = 1234
/**
 * The player id is 100 plus the seat, so seat 3 is player 103, the one logged in before each test.
 * Overrides are spread last and win over the defaults.
 */
const seat = (seqId: number, isSelf: 0 | 1, game: Partial<SeatGame> = {}) =>
  ({ isEmpty: 0, isSelf, isHost: 0, userBase: { korvaneId: 100 + seqId, nickName: '' }, userGame: { seqId, isDie: 0, canSpeak: 1, canVote: 1, ...game } }) as SeatEntry

/** The room as the player on seat 3 sees it. */
function status(phaseCode: number, { data = {}, rooms = {}, own = {}, leads }: { data?: Partial<DravelPhase>; rooms?: Record<string, number[]>; own?: Partial<SeatGame>; leads?: true } = {}) {
  // The storyteller sits on 15, outside the twelve table seats 0 to 11. With leads set, the viewer
  // is that seat and seat 3 becomes somebody else.
  const self = seat(leads ? 15 : 3, 1, own)
  const storyPlayer = leads ? self : seat(15, 0)
  // An empty text means that nobody speaks. 0 would not do, since it is the first seat.
  const statusData: DravelPhase = { currentSpeakerSeqId: '', currentSpeakerEndTime: 0, roundLastNominationData: { launchSeqId: '', passiveSeqId: '' }, roundPkData: [], ...data }
  const told = {
    version: 1,
    game: { status: phaseCode, round: phaseCode === phase.night ? 3 : 2, serverTime: 0, statusStartTime: 0, overTime: 0, statusData },
    zroom: { num: 8, type: 0, lockSeats: [], roleConfig: { max: 12 }, backGroundIndex: 1, hostBackGroundList: [], editionId: 1, fabledIds: '201,205' },
    user: self,
    storyPlayer,
    userList: { userNum: 9, user: Array.from({ length: 12 }, (_, at) => (at === 3 && !leads ? self : seat(at, 0))) },
    bolSpectator: 0,
    spectatorNum: 0,
    msgList: { msgNum: 0, msg: [] },
    lastMId: 0,
    nextGId: 0,
    subChannelList: { 1: [], 2: [], 3: [], 4: [], 5: [], 6: [], ...rooms },
  }
  return told as unknown as StorytellerStatus
}

let fake: ReturnType<typeof createFake>
/**
 * Advancing by no time at all still runs the promise callbacks, so fetches started by the status
 * have settled before a test looks.
 */
const hear = async (...given: Parameters<typeof status>) => {
  useMyGame().applyStatus('game_dvn', status(...given))
  await vi.advanceTimersByTimeAsync(0)
}
/**
 * A reply that counts as not arrived. It is the default for roles and edition, so a test that
 * needs them must give its own.
 */
const nothing = { code: 500, message: '', data: undefined }
/**
 * Reduces each played address to its bare file name: one ending in "timing.mp3" gives "timing".
 */
const names = (play: ReturnType<typeof cues>) => play.mock.calls.map(([{ address }]) => address.match(/(\w+)\.mp3/)?.[1])
const cues = () => vi.spyOn(sound, 'playEffect').mockResolvedValue()
let played: ReturnType<typeof cues>

// The order counts: old mocks go first, the clock is fixed before anything reads it, and a new
// Pinia is active before the first store is used. The handler is registered before the room is
// entered.
beforeEach(async () => {
  vi.restoreAllMocks()
  vi.useFakeTimers({ now: NOW })
  setActivePinia(createPinia())
  for (const call of ['stopMusic', 'setMusicVolume', 'stopAllEffects', 'playMusic'] as const) vi.spyOn(sound, call).mockReturnValue()
  played = cues()
  vi.spyOn(API.user, 'getAgoraToken').mockResolvedValue({ error: { errno: 200, errmsg: '', usermsg: '' }, accessToken: 'in' })
  vi.spyOn(API.myCommon, 'getRoleList').mockResolvedValue(nothing)
  vi.spyOn(API.myCommon, 'get_edition_by_id').mockResolvedValue(nothing)
  useMyPublic().setUserInfo({ userBase: { korvaneId: 103 } })
  fake = createFake()
  useAgora().setRtc(fake.engine)
  useMyGame().$patch({ gameName: 'game_dvn', gameId: 70, roomId: ZID })
  onStatus('game_dvn', gameStatus)
  goIn({ gameName: 'game_dvn', gameId: 70, roomId: ZID })
  await vi.advanceTimersByTimeAsync(0)
})
afterEach(() => useMyGame().clearGameStore(false))

// Seats count from 0 and are announced from 1, so speaker 0 is "1号" and accused seat 4 is the cue
// "5". The repeated status has the same phase and adds no cue.
it('a phase is announced once, however often its status comes', async () => {
  const accused = { currentSpeakerSeqId: 0, currentSpeakerEndTime: NOW / 1000 + 45, roundLastNominationData: { launchSeqId: 0, passiveSeqId: 4 } }
  await hear(phase.accusing, { data: accused })
  await hear(phase.accusing, { data: accused })
  expect([useMyGame().gameTip, useMyGame().countdown]).toEqual(['1号发言中', 45])
  expect(names(played)).toEqual(['1', 'timing', '5'])
  // This speech ends at the present second, which is not later than the clock, so the earlier tip
  // stays and the countdown is 0.
  await hear(phase.defending, { data: { ...accused, currentSpeakerEndTime: NOW / 1000 } })
  expect([useMyGame().gameTip, useMyGame().countdown]).toEqual(['1号发言中', 0])
})

// Seat 0 is a real speaker, so only the empty text may turn into -1. The microphone is switched on
// first, to show that the next phase closes it.
it('when nobody has the word any more, it is taken back: the same seat can have it again', async () => {
  const voice = useAgora()
  await hear(phase.defending, { data: { currentSpeakerSeqId: 0, roundLastNominationData: { launchSeqId: 2, passiveSeqId: 0 } } })
  expect(voice.currentSpeakerSeqId).toBe(0)
  voice.setMicroPhone(mic.on)
  await hear(phase.voting)
  expect([voice.currentSpeakerSeqId, voice.microPhone]).toEqual([-1, mic.off])
})

// Room 2 is the second in the list, hence the kitchen and channel "1234-2". The last status still
// names seat 3 inside it, so coming home depends on the game having ended, not on the members.
it('the voice goes where the seat is by day, and comes home when the game ends', async () => {
  const voice = useAgora()
  await hear(phase.day, { rooms: { 2: [3, 15] } })
  expect([voice.channelSelf.name, voice.channelSelf.channel_id]).toEqual(['厨房', `${ZID}-2`])
  expect(useGameDvn().getAvatarDvnSeqId(3)).toMatchObject({ if_mask: true, cover_icon: expect.anything() })
  await hear(phase.over, { rooms: { 2: [3, 15] } })
  expect([voice.channelSelf.channel_id, voice.channelList]).toEqual([ZID, []])
})

// The second status repeats the phase, so this also shows that muting is worked out with every
// status. The storyteller's record allows voting, yet canVote is false.
it('a player without the right to speak or vote has neither; a storyteller needs none', async () => {
  await hear(phase.day, { own: { canSpeak: 0, canVote: 0 } })
  expect([useAgora().microPhone, useGameDvn().canVote]).toEqual([mic.banned, false])
  await hear(phase.day, { own: { canSpeak: 0 }, leads: true })
  expect([useAgora().microPhone, useGameDvn().canVote]).toEqual([mic.off, false])
})

it('reads the votes anew with every status of a vote, and knows whom it is about', async () => {
  const voteData = [{ beVoteSeqId: 0, list: { voteTrue: [5], voteFalse: [] } }]
  const votes = vi.spyOn(API.chat, 'DravelGameVoteDataRequest').mockResolvedValue({ code: 200, message: '', data: [{ round: 2, roundTitle: '第2天', voteData }] })
  await hear(phase.voting)
  // The second fetch fails, and the votes of the first must survive it.
  votes.mockResolvedValue(nothing)
  await hear(phase.voting)
  expect(votes).toHaveBeenCalledTimes(2)
  expect([useGameDvn().selVotePlayer?.userGame.seqId, useGameDvn().currentVote?.list.voteTrue]).toEqual([0, [5]])
})

// Each status carries version 1; a failed fetch puts it back to 0, so that the next poll is
// answered in full. An empty list with code 200 counts as arrived.
it('roles that did not arrive are asked for again, though nothing else is new', async () => {
  await hear(phase.night)
  expect(useMyGame().version).toBe(0)
  vi.mocked(API.myCommon.getRoleList).mockResolvedValue({ code: 200, message: '', data: [] })
  vi.mocked(API.myCommon.get_edition_by_id).mockResolvedValue({ code: 200, message: '', data: [] })
  await hear(phase.night)
  expect(useMyGame().version).toBe(1)
})

// The seat given to lastRole carries no role, so the 1 can come only from the result's own list.
// Casting lies between waiting and over, where the result is cleared.
it('the result stays through the next waiting, with everybody\'s role, and goes when a new game begins', async () => {
  const dvn = useGameDvn()
  const result = { gameResult: 2, niceUser: { userNum: 0, user: [] }, badUser: { userNum: 1, user: [seat(4, 0, { selfRole: 1 })] } } as unknown as DravelOver
  await hear(phase.night)
  expect(dvn.currentGameTime).toBe('night')
  await hear(phase.over)
  useMyGame().setGameOverData(result)
  await hear(phase.waiting)
  expect([dvn.currentGameTime, dvn.lastRole(seat(4, 0))?.userGame.selfRole]).toEqual(['day', 1])
  await hear(phase.casting)
  expect(dvn.gameOverRes).toBeUndefined()
})
