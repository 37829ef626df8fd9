import { defineStore } from 'pinia'
import * as API from '@/api'
import { dataOf } from '@/api/granted'
import { findRole } from '@/components/catalogue/findRole'
import type { SeatView } from '@/rooms/frame/look'
import { builtInLabel, type Label, labelOf, noLabel, quickLabel, roleLabel, type Viewer } from '@/rooms/town/labels'
import type { NominationPicks } from '@/rooms/town/nomination'
import type { Daytime } from '@/rooms/game'
import { builtInRoles } from '@/rooms/town/roles'
import { seatView } from '@/rooms/town/seatView'
import { subRoomIcon } from '@/rooms/storyteller/subRoomIcons'
import { type SubRoom, subRoomsOf } from '@/rooms/storyteller/subRooms'
import { playerAt } from '@/rooms/seats'
import { WAITING } from '../../protocol/games/phases'
import { kindsByRoute, LEADER } from '../../protocol/rooms'
import type { SeatEntry } from '../../protocol/records'
import type { DravelOver, GameOver, StorytellerStatus, Vote, VoteRecord } from '../../protocol/status'
import { useAgora } from './agora'
import { useBoard } from './board'
import { useMyGame } from './my_game'
import { setters } from './setters'

const state = () => ({
  /** The votes of the running game, day by day. */
  voteRecordList: [] as VoteRecord[],
  /** Who is picked for a nomination: the nominator, whom only the storyteller names, and the nominee. */
  voteArray: [] as NominationPicks,
})
type State = ReturnType<typeof state>

/** The status, with what only the storyteller's room tells. */
const told = () => useMyGame().status as Partial<StorytellerStatus> | undefined

const isDravelOver = (result: GameOver | undefined): result is DravelOver => Boolean(result && 'niceUser' in result)

/** Who tells the story in this kind of room: its host, anybody, or nobody. */
const leader = () => {
  const { gameName } = useMyGame()
  return gameName ? (kindsByRoute[gameName].leader ?? 'nobody') : undefined
}

/** What both Drovask rooms keep beside the room itself, and how their seats look to this player. */
export const useGameDvn = defineStore('game_dvn', {
  state,

  getters: {
    currentGameTime: (): Daytime => useMyGame().scene.time,
    /** Roles that add rules of their own to this game. The service joins their ids by commas. */
    fabledText: () => told()?.zroom?.fabledIds ?? '',
    fabled_ids(): number[] {
      return this.fabledText.split(',').map(Number).filter(Boolean)
    },
    /** The private rooms of the town while a story runs. */
    subRooms: (): SubRoom[] => (useMyGame().isRunning ? subRoomsOf(told()?.subChannelList) : []),
    isStoryteller: (): boolean => useMyGame().leader?.isSelf === 1,
    /** The storyteller calls the votes, and nobody nominates. */
    isFree: () => leader() === 'anybody',
    /** Cards wake and speak by themselves. */
    isUntold: () => leader() === 'nobody',
    /** The storyteller hears that the story is over before anybody says so. */
    ending: () => told()?.game?.ending,
    /** Storytellers count the votes of others. */
    canVote(): boolean {
      return !this.isStoryteller && useMyGame().self?.userGame.canVote !== 0
    },
    gameGroup: () => builtInRoles,
    /** How the last game ended. It stays until the next one begins. */
    gameOverRes: (): DravelOver | undefined => {
      const { result } = useMyGame()
      return isDravelOver(result) ? result : undefined
    },

    /** Both kinds of room tell it alike. */
    currentVote: (): Vote | undefined => (useMyGame().status as StorytellerStatus | undefined)?.game.vote,
    /** Whom the present vote is about. */
    selVotePlayer(): SeatEntry | undefined {
      return playerAt(useMyGame().seats, this.currentVote?.beVoteSeqId)
    },

    viewer(): Viewer {
      const { self, gameStorageInfo } = useMyGame()
      return {
        isStoryteller: this.isStoryteller,
        role: self?.userGame.selfRole || self?.userGame.showRole || 0,
        marks: gameStorageInfo.userRoleMark ?? {},
        roles: useBoard().board_role_list,
      }
    },
    /** While people wait for the next game, everybody sees who they were in the last one. */
    lastRole(): (entry: SeatEntry) => SeatEntry | undefined {
      const { phase } = useMyGame()
      const players = phase === WAITING && this.gameOverRes ? [...this.gameOverRes.niceUser.user, ...this.gameOverRes.badUser.user] : []
      return ({ userBase }) => players.find((player) => player.userBase.korvaneId === userBase.korvaneId && player.userGame.selfRole)
    },

    /** A seat of the storyteller's room. */
    getAvatarDvnSeqId(): (seat: number | undefined) => SeatView | undefined {
      const { seats, leader, isRunning } = useMyGame()
      const { volumeOf } = useAgora()
      const { subRooms, viewer, lastRole } = this

      const label = (entry: SeatEntry): Label => {
        if (isRunning || entry.userGame.seqId === LEADER) return labelOf(entry, viewer)
        const last = lastRole(entry)
        const { selfRole } = last?.userGame ?? {}
        return last && selfRole
          ? roleLabel({ ...last, userGame: { ...last.userGame, showRole: selfRole } }, { ...viewer, role: selfRole })
          : noLabel
      }
      return (seat) => {
        if (seat === undefined || seat < 0) return undefined
        const entry = seat in seats ? playerAt(seats, seat) : leader
        if (!entry) return undefined
        const { userBase, userGame } = entry
        const speaks = volumeOf(entry) > 0
        const view = seatView(entry, speaks, label(entry))
        const place = subRooms.find(({ seats }) => seats.includes(userGame.seqId))
        const role = isRunning && viewer.isStoryteller ? findRole(useBoard().board_role_list, userGame.showRole) : undefined
        return {
          ...view,
          portrait: role?.image_small || view.portrait,
          cover_icon: place && subRoomIcon(place.icon),
          if_mask: view.if_mask || Boolean(place),
          svga_speak: userBase.equipMicrophoneEffects,
          svga_speak_show: speaks && Boolean(userBase.equipMicrophoneEffects),
        }
      }
    },

    /** A seat of the quick room. */
    getAvatarDvnAiSeqId(): (seat: number | undefined) => SeatView | undefined {
      const { seats, isRunning } = useMyGame()
      const { volumeOf } = useAgora()
      const { viewer, lastRole } = this
      return (seat) => {
        const entry = playerAt(seats, seat)
        if (!entry) return undefined
        const label = isRunning
          ? quickLabel(entry, { ...viewer, role: useMyGame().self?.userGame.showRole ?? 0 })
          : builtInLabel(lastRole(entry)?.userGame.selfRole ?? 0)
        return seatView(entry, volumeOf(entry) > 0, label)
      }
    },
    /** A seat of whichever room the player is in. */
    avatarOf(): (seat: number | undefined) => SeatView | undefined {
      return this.isUntold ? this.getAvatarDvnAiSeqId : this.getAvatarDvnSeqId
    },
  },

  actions: {
    ...setters<State>()('voteArray'),
    clearVoteArray() {
      this.voteArray = []
    },

    /** Reads who voted for whom. A failure leaves what is known, and answers false. */
    async refreshVotes(): Promise<boolean> {
      const { gameId } = useMyGame()
      if (!gameId) return true
      const votes = dataOf(await API.chat.DravelGameVoteDataRequest({ gameId }).catch(() => undefined))
      if (votes && useMyGame().gameId === gameId) this.voteRecordList = votes
      return Boolean(votes)
    },

    /** A new game: nothing of the one before is left but its result. */
    resetGame() {
      this.voteRecordList = []
      this.voteArray = []
    },
  },
})
