import { computed, type Ref, shallowRef, watch } from 'vue'
import Leave from '~icons/ph/door-open-fill'
import Hand from '~icons/ph/hand-palm-fill'
import Info from '~icons/ph/info-fill'
import Night from '~icons/ph/moon-stars-fill'
import Record from '~icons/ph/notebook-fill'
import { useTimer } from '@/composables/useTimer'
import { useGameDvn } from '@/store/game_dvn'
import { phase } from '../../../protocol/games/drovask'
import type { StorytellerStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import { seekSeat } from '../parts/elsewhere'
import type { GameAction } from '../parts/GameActions.vue'
import { called, playerAt } from '../seats'
import { nextStage } from '../town/nextStage'
import type { useControls } from './useControls'
import { useNightCourse } from './useNightCourse'

/** A town that has just woken, or may now name somebody, wants to talk: for so long no light leads its storyteller on. */
const TALK = 45_000
/** The key that leads on means another stage with each phase. So long it takes no tap, which was meant for the one before: whole days would be skipped. */
const UNREAD = 700

/** The keys of a running story. Each viewer has their own; the lamp is on what they can do now. */
export function useStoryActions(
  room: RoomView<StorytellerStatus>,
  controls: ReturnType<typeof useControls>,
  isGuessing: Ref<boolean>,
  show: (sheet: 'night' | 'news' | 'record' | 'end') => void,
  nominate: () => void,
) {
  const dvn = useGameDvn()
  const night = useNightCourse(room)
  /** The phase that the next step follows. In the party room votes are called at any time: its whole day ends like the time of executions. */
  const stands = computed(() => (dvn.isFree && room.phase === phase.day ? phase.executing : room.phase))
  /** The party has not voted today: no light leads past that into the night. */
  const mustVote = computed(
    () => dvn.isFree && room.phase === phase.day && !dvn.currentVote && !dvn.ending && room.status?.game.statusData.condemnedSeqId === '',
  )
  const isTalking = shallowRef(false)
  const talk = useTimer()
  watch(
    () => room.phase,
    (now) => {
      isTalking.value = !dvn.isFree && !dvn.currentVote && (now === phase.day || now === phase.nominating)
      talk.start(() => (isTalking.value = false), TALK)
    },
    { immediate: true },
  )
  const isUnread = shallowRef(false)
  const reading = useTimer()
  watch(
    () => room.phase,
    () => {
      isUnread.value = true
      reading.start(() => (isUnread.value = false), UNREAD)
    },
  )
  /** Whom the votes have sentenced, until it is done. */
  const condemned = computed(() => {
    const named = stands.value === phase.executing ? room.status?.game.statusData.condemnedSeqId : ''
    const player = playerAt(room.seats, named)?.userGame
    return player?.isExecuted ? undefined : player?.seqId
  })

  const nomination = (): GameAction | false => {
    if (dvn.isFree)
      return dvn.isStoryteller && room.phase === phase.day && { text: ['发起', '投票'], icon: Hand, main: mustVote.value, run: nominate }
    const mayNominate = room.phase === phase.nominating && !controls.whyNotNominate()
    return { text: ['发起', '提名'], icon: Hand, main: mayNominate && !dvn.isStoryteller, idle: !mayNominate, run: nominate }
  }
  /** What the night needs before the town wakes: messages, and the choices that come true. */
  function nightStep(): GameAction | undefined {
    const { news = 0, deeds } = night.value ?? {}
    if (deeds)
      return {
        text: ['大家的选择:', deeds.dead.length ? `${deeds.dead.map((seat) => seat + 1).join('、')}号死亡` : '无人死亡'],
        main: true,
        run: () => controls.settle(deeds),
      }
    return news ? { text: ['今晚的话:', `发送${news}条`], main: true, run: () => show('news') } : undefined
  }
  /** What comes before the next stage, unless the storyteller decides otherwise: an heir or the end, then an execution, then the night. */
  function dueStep(): GameAction | undefined {
    const heir = dvn.ending?.heir
    if (heir !== undefined) return { text: ['恶魔死了:', `${called(heir)}接替`], main: true, run: () => controls.inherit(heir) }
    if (dvn.ending) return { text: ['胜负已分:', '宣布结果'], main: true, run: () => show('end') }
    const sentenced = dvn.isStoryteller ? condemned.value : undefined
    if (sentenced === undefined) return nightStep()
    return { text: ['得票最高:', `处决${called(sentenced)}`], main: true, run: () => controls.mark(sentenced, 'isExecuted', false) }
  }
  /** The keys that lead the game on. */
  function steps(): GameAction[] {
    const due = dueStep()
    const stage = dvn.isStoryteller && room.phase !== phase.roles ? nextStage(stands.value, room.status?.game.round ?? 0) : ''
    if (!stage) return due ? [due] : []
    // The town sleeps on while somebody chooses.
    const isResting = room.phase === phase.night && night.value?.waits !== false
    const next: GameAction = {
      text: ['下一阶段:', stage],
      main: !due && !isResting && !mustVote.value && !isTalking.value,
      disabled: isUnread.value,
      run: controls.nextStage,
    }
    return due ? [due, next] : [next]
  }

  return computed((): GameAction[] => {
    const leads = room.scene.place > 0 ? [{ text: ['退出', '房间'] as const, icon: Leave, run: controls.leaveSubRoom }] : steps()
    const actions: (GameAction | false)[] = [
      { text: ['夜间', '行动表'], icon: Night, run: () => show('night') },
      !room.isWatching && (dvn.isFree || leads.length < 2) && nomination(),
      ...leads,
      dvn.isFree && room.isWatching && seekSeat(room),
      !room.isWatching &&
        !(dvn.isFree && leads.length > 1) && {
          text: '信息',
          icon: Info,
          on: !isGuessing.value,
          run: () => (isGuessing.value = !isGuessing.value),
        },
      { text: '记录', icon: Record, run: () => show('record') },
    ]
    return actions.filter((action) => action !== false)
  })
}
