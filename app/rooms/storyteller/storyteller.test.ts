/*
 * Plays a storyteller game through the real stores with a fake voice engine and a stopped clock.
 * Each test builds statuses as one player would receive them, applies them, and looks at what
 * follows: announcements, the microphone, the voice channel, votes, roles and the result. The
 * stores, the engine and the story's watchers are set up before every test, in that order, and
 * taken down after it. Most tests go through hear, while the first also asks the storyteller game
 * directly for its scene and cues.
 */
import '../../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope, markRaw } from 'vue'
import * as API from '@/api'
import { sound } from '@/platform/sound'
import { createFake } from '../../../tests/unit/voice'
import { goIn } from '@/rooms/session/companions'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { mic, useAgora } from '@/store/agora'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { useMyPublic } from '@/store/my_public'
import { phase } from '../../../protocol/games/drovask'
import type { SeatGame } from '../../../protocol/records'
import type { DravelGame, DravelOver, DravelPhase, SeatOrNone, StorytellerStatus, Vote } from '../../../protocol/status'
import { storyteller } from './storyteller'
import { useStory } from '../town/useStory'

vi.mock('@/rooms/session/page', () => ({ openRoomPage: async () => true, closeRoomPage: () => {} }))

const NOW = Date.parse('2026-03-04T12:00:00Z')
const ZID = 1234

interface Given {
  /**
   * Overrides parts of the phase's data; what is left out means nobody speaks, accuses or is
   * accused.
   */
  data?: Partial<DravelPhase>
  floor?: SeatOrNone
  /** The private room of the player. */
  place?: number
  /**
   * Overrides the player's own seat, such as canSpeak or canVote.
   */
  own?: Partial<SeatGame>
  /**
   * The player is the storyteller and sits on seat 15 instead of 3.
   */
  leads?: true
  vote?: Vote
}
/** The room as the player on seat 3 sees it. */
function status(phaseCode: number, { data = {}, floor = '', place = 0, own = {}, leads, vote }: Given = {}) {
  // One object serves as user and as entry in the table, so that both tell the same about the
  // player.
  const self = sampleSeat(leads ? 15 : 3, own, { isSelf: 1 })
  const statusData: DravelPhase = {
    currentSpeakerSeqId: floor,
    currentSpeakerEndTime: 0,
    roundLastNominationData: { launchSeqId: '', passiveSeqId: '' },
    roundPkData: [],
    ...data,
  }
  // The right to speak is worked out here as a service would send it: a storyteller has it, a
  // player has it unless canSpeak is 0 or somebody else has the floor. With floor 3 or none, seat
  // 3 gets 1; with floor 0 it gets 0.
  const told = sampleStatus({
    game: { status: phaseCode, round: phaseCode === phase.night ? 3 : 2, statusData, vote } as DravelGame,
    zroom: { editionId: 1, fabledIds: '201,205' } as object,
    user: self,
    storyPlayer: leads ? self : sampleSeat(15),
    userList: { userNum: 9, user: Array.from({ length: 12 }, (_, at) => (at === 3 && !leads ? self : sampleSeat(at))) },
    floor,
    maySpeak: leads || (own.canSpeak !== 0 && (floor === '' || floor === 3)) ? 1 : 0,
    place,
  })
  // In private room 2 the player sits with the storyteller on seat 15; room 1 stays empty.
  return { ...told, subChannelList: { 1: [], 2: place === 2 ? [3, 15] : [] } } as unknown as StorytellerStatus
}

let fake: ReturnType<typeof createFake>
let scope: EffectScope
/**
 * Advancing the clock by 0 lets watchers and answered requests finish before the test looks.
 */
const hear = async (...given: Parameters<typeof status>) => {
  useMyGame().applyStatus(status(...given))
  await vi.advanceTimersByTimeAsync(0)
}
/**
 * The answer to both role requests unless a test says otherwise: they fail.
 */
const nothing = { code: 500, message: '', data: undefined }

// The clock is faked before any store can set a timer. The engine and the game have to be in place
// before the story starts watching and the player goes in, and the scope collects the watchers so
// that they can be stopped.
beforeEach(async () => {
  vi.restoreAllMocks()
  vi.useFakeTimers({ now: NOW })
  setActivePinia(createPinia())
  for (const call of ['stopMusic', 'setMusicVolume', 'stopAllEffects', 'playMusic'] as const) vi.spyOn(sound, call).mockReturnValue()
  vi.spyOn(API.user, 'getAgoraToken').mockResolvedValue({ error: { errno: 200, errmsg: '', usermsg: '' }, accessToken: 'in' })
  vi.spyOn(API.myCommon, 'getRoleList').mockResolvedValue(nothing)
  vi.spyOn(API.myCommon, 'get_edition_by_id').mockResolvedValue(nothing)
  useMyPublic().setUserInfo({ userBase: { korvaneId: 103 } })
  fake = createFake()
  useAgora().setRtc(fake.engine)
  useMyGame().$patch({ gameName: 'game_dvn', gameId: 70, roomId: ZID, played: markRaw(storyteller) })
  scope = effectScope()
  scope.run(useStory)
  goIn({ gameName: 'game_dvn', gameId: 70, roomId: ZID })
  await vi.advanceTimersByTimeAsync(0)
})
// The story stops watching first, so that emptying the store doesn't set it off once more.
afterEach(() => {
  scope.stop()
  useMyGame().clearGameStore(false)
})

/**
 * Reduces each cue to its bare file name: a path that ends in day.mp3 becomes day.
 */
const heard = (now: StorytellerStatus, before?: StorytellerStatus) =>
  storyteller.cues!(now, before).map((path) => path.match(/(\w+)\.mp3/)?.[1])

it('a phase is announced once, however often its status comes', () => {
  // Seats count from 0, but players are told numbers from 1: seat 0 accusing seat 4 is heard as 1
  // and 5.
  const accused = status(phase.accusing, {
    floor: 0,
    data: { currentSpeakerEndTime: 45, roundLastNominationData: { launchSeqId: 0, passiveSeqId: 4 } },
  })
  expect(storyteller.scene!(accused)).toMatchObject({ tip: '1号发言中', until: 45, time: 'day' })
  expect(heard(accused, status(phase.nominating))).toEqual(['1', 'timing', '5'])
  // Cues come from the difference between two statuses, so the same one twice is silent.
  expect(heard(accused, accused)).toEqual([])
  expect(heard(status(phase.day), status(phase.night))).toEqual(['day', 'xiaoniao'])
  expect(heard(status(phase.night), status(phase.roles))).toEqual([])
})

it('when nobody has the word any more, it is taken back: the same seat can have it again', async () => {
  const voice = useAgora()
  await hear(phase.defending, { floor: 3 })
  expect(useMyGame().scene.floor).toBe(3)
  voice.setMicroPhone(mic.on)
  // This status leaves the floor empty, which the scene shows as -1, and the microphone that was
  // on goes off.
  await hear(phase.voting)
  expect([useMyGame().scene.floor, voice.microPhone]).toEqual([-1, mic.off])
})

it('the voice goes where the seat is by day, and comes home when the game ends', async () => {
  const voice = useAgora()
  await hear(phase.day, { place: 2 })
  // A private room's channel is the room's number and its own, here 1234-2.
  expect(voice.channelSelf.channel_id).toBe(`${ZID}-2`)
  expect(useGameDvn().getAvatarDvnSeqId(3)).toMatchObject({ if_mask: true, cover_icon: expect.anything() })
  // The place falls back to 0, so the voice returns to the channel of the whole room.
  await hear(phase.over)
  expect([voice.channelSelf.channel_id, useGameDvn().subRooms]).toEqual([ZID, []])
})

it('a player without the right to speak or vote has neither; a storyteller needs none', async () => {
  await hear(phase.day, { own: { canSpeak: 0, canVote: 0 } })
  // Banned differs from off: the player can't switch the microphone on.
  expect([useAgora().microPhone, useGameDvn().canVote]).toEqual([mic.banned, false])
  await hear(phase.day, { own: { canSpeak: 0 }, leads: true })
  // The same canSpeak of 0 leaves a storyteller merely switched off, though still without a vote.
  expect([useAgora().microPhone, useGameDvn().canVote]).toEqual([mic.off, false])
})

it('knows whom the vote is about, and whose hands are up', async () => {
  // The vote is about seat 0, a real seat, so it must not be taken for nobody.
  await hear(phase.voting, { vote: { beVoteSeqId: 0, list: { voteTrue: [5], voteFalse: [] } } })
  expect([useGameDvn().selVotePlayer?.userGame.seqId, useGameDvn().currentVote?.list.voteTrue]).toEqual([0, [5]])
})

it('roles that did not arrive are asked for again, though nothing else is new', async () => {
  await hear(phase.night)
  // Both role requests failed, so the version is held at 0, which asks for the whole status again.
  expect(useMyGame().version).toBe(0)
  vi.mocked(API.myCommon.getRoleList).mockResolvedValue({ code: 200, message: '', data: [] })
  vi.mocked(API.myCommon.get_edition_by_id).mockResolvedValue({ code: 200, message: '', data: [] })
  // The same status again, but now the lists arrive, even if empty, and its version is accepted.
  await hear(phase.night)
  expect(useMyGame().version).toBe(1)
})

it("the result stays through the next waiting, with everybody's role, and goes when a new game begins", async () => {
  const dvn = useGameDvn()
  // Seat 4 shows its role in the result, whereas the seats of the later statuses are built without
  // one.
  const result = {
    gameResult: 2,
    niceUser: { userNum: 0, user: [] },
    badUser: { userNum: 1, user: [sampleSeat(4, { selfRole: 1 })] },
  } as unknown as DravelOver
  await hear(phase.night)
  expect(dvn.currentGameTime).toBe('night')
  await hear(phase.over)
  // Set on the store by hand, as the result is kept apart from the status.
  useMyGame().result = result
  await hear(phase.waiting)
  // The role still comes from the last game, although the room already waits for the next.
  expect([dvn.currentGameTime, dvn.lastRole(sampleSeat(4))?.userGame.selfRole]).toEqual(['day', 1])
  // Casting begins a new game, and with it the old result goes.
  await hear(phase.casting)
  expect(dvn.gameOverRes).toBeUndefined()
})
