import type { EVIL_WON, GOOD_WON } from './games/drovask'
import { lineTypes } from './lines'
import type { Flag, MedalNotice, MessageList, RoomMessage, SeatEntry, SeatList, Seconds } from './records'

/**
 * What the polls of the rooms answer. Every kind of room has the common core and its own phase data.
 * A viewer's copy holds only what that viewer may know.
 */

/** A seat, or nobody. Mind that seat 0 is somebody. */
export type SeatOrNone = number | ''

interface GameState<Phase = object> {
  /** The phase. */
  status: number
  round: number
  serverTime: Seconds
  statusStartTime: Seconds
  /** When the phase ends; 0 when nobody knows. */
  overTime: Seconds
  statusData: Phase
}

export interface RoomBackground {
  /** Empty for the free one. */
  goods_id: number | ''
  goods_index: number
  name: string
  can_use: Flag
  now_use: Flag
}

export interface RoomSetup {
  zId: number
  gId: number
  zType: number
  gameType: number
  /** 1 private, 0 public. */
  type: Flag
  /** How many play, or may play the next game. */
  num: number
  /** Seat numbers, as texts. */
  lockSeats: string[]
  /** `roleData` adds evil roles by the number of players: ids joined by commas. */
  roleConfig: { max: number; roleData?: Record<string, string> }
  backGroundIndex: number
  hostBackGroundList: RoomBackground[]
}

export interface RoomStatus<Game = GameState, Message = RoomMessage> {
  /** Rises with every change that this viewer can see. */
  version: number
  game: Game
  zroom: RoomSetup
  /** The viewer. */
  user: SeatEntry
  /** Who has the word; nobody when all may speak, or none. */
  floor: SeatOrNone
  /** The viewer is heard now, wherever their voice is. */
  maySpeak: Flag
  /** Where the viewer's voice is: at the table (0) or in a private room, by its number. */
  place: number
  userList: SeatList
  bolSpectator: Flag
  spectatorNum: number
  msgList: MessageList<Message>
  lastMId: number
  /** The game that follows in this room; 0 while there is none. */
  nextGId: number
  /** Seat 15, where somebody leads. */
  storyPlayer?: SeatEntry
  parcelInfo?: RoomOffer
}

/** Another room with a free seat and who sits there, for a viewer who asked for one. */
export interface RoomOffer {
  parcelStatus: Flag
  haveMatchRoom: Flag
  gameId: number
  zRoomId: number
  roomUserList: { portraitUrl: string }[]
}

/** Something that somebody said to the whole room, in its record. */
export interface PublicLine extends RoomMessage {
  mType: typeof lineTypes.said
  publicSeqId: number
  publicPortrait: string
  publicName: string
}

/** How a vote ended, in its record: the seats for and against. */
export interface VoteLine extends RoomMessage {
  mType: typeof lineTypes.vote
  voteList: { voteTrue: number[]; voteFalse: number[] }
}

// Drovask

export interface Nomination {
  launchSeqId: SeatOrNone
  passiveSeqId: SeatOrNone
}

export interface DravelPhase {
  currentSpeakerSeqId: SeatOrNone
  currentSpeakerEndTime: Seconds
  roundLastNominationData: Nomination
  /** Seats with the most votes today: all who tied, in the storyteller's room, or whoever leads, in the quick one. */
  roundPkData: number[]
}

export interface StoryPhase extends DravelPhase {
  /** By day: who was found dead this morning. */
  foundDeadSeqIds: number[]
  /** Who was executed today, or will be as the votes stand. */
  condemnedSeqId: SeatOrNone
}

/** A vote with the hands that are up, and those against. */
export interface Vote {
  beVoteSeqId: number
  list: { voteTrue: number[]; voteFalse: number[] }
}

export interface DravelGame<Phase = DravelPhase> extends GameState<Phase> {
  /** The vote that runs, or the last one of the day. */
  vote?: Vote
}

/** What a storyteller alone hears when a story can end: who takes over from the dead demon, or else which side has won. */
export interface StoryEnding {
  heir?: number
  winner?: typeof EVIL_WON | typeof GOOD_WON
  text: string
}

/** The storyteller's room. Odd rounds are nights. */
export interface StorytellerStatus extends RoomStatus<DravelGame<StoryPhase> & { ending?: StoryEnding }> {
  /** The edition stays as it was when the room chose it, whatever its author does with it. */
  zroom: RoomSetup & { editionId: number; editionVersion?: number; fabledIds: string }
  /** Seat 15; nobody leads while it is missing. */
  storyPlayer?: SeatEntry
  /** Who is in which private room of the voice channel, by its number. */
  subChannelList: Record<string, number[]>
}

export interface QuickPhase extends DravelPhase {
  /** The free discussion has come to its nominations. */
  mayNominate: Flag
  /** Who was executed today, and who died last night. */
  roundExecutionSeqId: SeatOrNone
  roundNightDieSeqId: SeatOrNone
  /** The demon's victim and who it may become, for the evil side. */
  shareDevilKillSeqId: SeatOrNone
  shareDevilPreKillSeqId: SeatOrNone
}

/** What the viewer's card can do now: how many seats to choose and whom among, what they have chosen, and what came of it. */
export interface QuickSkill {
  role: number
  /** How it is asked for, in words and as a sound. */
  ask: string
  sound: string
  picks: number
  among: number[]
  seats: number[]
  used: Flag
  told: string
}

export interface QuickGame extends DravelGame<QuickPhase> {
  /** The roles that can be bought before the cards are dealt, whether each is free, and the one that the viewer has. */
  selectRoleConf?: { roleList: { role_id: number; role_num: number; price: number }[]; ownRole: number }
  skill?: QuickSkill
}

/** The quick room. Its poll goes to the main host, which tells a removal by flags. */
export interface QuickStatus extends RoomStatus<QuickGame> {
  zroom: RoomSetup & { editionId: number; fabledIds: string }
  roleConfig: { max: number }
  /** Removed by the host; left after a long time offline. */
  bolActiveKickOut: Flag
  bolKickOut: Flag
}

/** The party room, whose storyteller leads by hand. */
export interface PartyStatus extends StorytellerStatus {
  hotPoint: number
}

/** The votes of one day; the last one is the vote that runs. */
export interface VoteRecord {
  round: number
  roundTitle: string
  voteData: Vote[]
}

// Korvane

/** Seats are texts: numbers joined by commas. */
export interface TeamProposal {
  teamCaptainSeqId: string
  teamTeammateSeqId: string
  teamAgreeSeqId: string
  teamAgainstSeqId: string
  teamResult: string
}

export interface Mission {
  /** 0 still to come, 1 succeeded, 2 failed. */
  isSuccess: 0 | 1 | 2
  failAgainstCount: number
  taskRound: number
  taskTeamNum: number
  taskResultString: string
  records: TeamProposal[]
  /** The seat whose card the sword cut; -1 for none. */
  swordCutSeqId?: number
}

export interface AttackPick {
  launchAttackSeqId: number
  launchAttackRoleId: number
  acceptAttackSeqId: SeatOrNone
  acceptAttackRoleId: number
}

export interface KorvanePhase {
  /** Whose turn it is to speak. */
  videoSeqId: SeatOrNone
  teamNum: number
  teamSeqIdList: { seqId: number }[]
  /** 1 when the team was approved. */
  teamResult: Flag
  /** Who has voted, laid a card or chosen in this phase; never what. */
  doneSeqIdList: number[]
  badRoleTips: string
  curGoddessSeqId: number
  showCheckSeqId: SeatOrNone
  /** 1 good, 0 evil; for the goddess alone. */
  showRoleResult: Flag | ''
  showRoleResultText: string
  historyGoddessSeqList: number[]
  /** 1 when the attack hit. */
  killResult: Flag
  killSeqId: number
  killAttackList: AttackPick[]
}

export interface KorvaneGame extends GameState<KorvanePhase> {
  /** What the own role knows from the start. */
  roleShowText: string
  /** The five missions, by number. */
  taskResult: Record<string, Mission>
  /** The early attack is open to the viewer. */
  bolFAttack: Flag
  /** A teammate wants to attack early, and the viewer has not answered. */
  bolFAttackAsk: Flag
  /** A refused team loses the game. */
  bolForceTeamRound: Flag
  /** The mission fails only with two cards against it. */
  bolProtectRound: Flag
  /** The Lancelot room: a digit for each mission, 1 where the two change sides before it. */
  roleChangeRule?: string
}

/** Every room of Korvane: voice, Lancelot, text and face to face. */
export interface KorvaneStatus extends RoomStatus<KorvaneGame> {
  bolExtraTime: Flag
  bolAddTimeEnable: Flag
  selectRoleConf?: { roleNum: number; roleList: { roleId: number; price: number; isSold: Flag }[] }
  guideList: { guideNum: number; guide: { gmsg_id: number; content: string }[] }
}

// The liar's cards

export type Card = 'Q' | 'K' | 'A' | 'Joker'

/** Who doubts whose play, and what comes of it as the phases go on. */
export interface Challenge {
  lanchSeqId: number
  acceptSeqId: number
  /** The cards that were turned over; 1 when they were a bluff. */
  produce?: Card[]
  questionResult?: 1 | 2
  /** Who takes the luck challenge, and whether it hits. */
  failSeqId?: number
  isDie?: Flag
}

export interface LiarPhase {
  /** Whose turn it is. */
  videoSeqId: SeatOrNone
  /** The last play of this round: whose, and how many cards. */
  lastProduceSeqId: SeatOrNone
  lastProduceCount: number
  /** How many cards lie on the table, with those of the last play. */
  pile: number
  challenge?: Challenge
}

export interface LiarGame extends GameState<LiarPhase> {
  curRoundLuckCard: Card
}

export type LiarStatus = RoomStatus<LiarGame>

// The feed of gifts and comments

export interface GiftMessage extends RoomMessage {
  mType: typeof lineTypes.gift
  user: SeatEntry
  yuser: SeatEntry
  giftId: number
  name: string
  giftCount: number
  picThumb: string
  picUrl: string
  picIndex: string
  isSvga: Flag
  isFull: 0 | 1 | 2
}

export interface CommentMessage extends RoomMessage {
  mType: typeof lineTypes.comment
  user: SeatEntry
  danName: string
}

export interface Feed {
  msgList: MessageList<GiftMessage | CommentMessage>
  lastMId: number
}

// Results

/** How a game ended. Who won is told in each game's own numbers. */
export interface GameOver {
  gameResult: number
  addExperience: number
  /** The viewer as the game left them; a spectator has none. */
  user?: SeatEntry
  medalCompleteList: MedalNotice[]
}

export interface TeamGameOver extends GameOver {
  niceUser: { userNum: number; user: SeatEntry[] }
  badUser: { userNum: number; user: SeatEntry[] }
  niceMvpSeqId: number
  badMvpSeqId: number
}

/** 1 evil won, 2 good won, 3 nobody. */
export interface DravelOver extends TeamGameOver {
  bolSelfBad: Flag
  /** Who the demon was, and why the story ended. */
  demonSeqId?: number
  resultText?: string
  /** The storyteller's room: a line for each player ("01号" and the role), and what happened in each round. */
  gameUserStreamList?: string[]
  streamList?: StreamLine[]
}

/** The "round" of how a game ended. */
export const AFTERWARDS = 999

interface StreamLine {
  round: number
  string: string
}

/** 1 good won, 0 evil won, 3 nobody. */
export interface KorvaneOver extends TeamGameOver {
  bolSelfEvil: Flag
  /** How it ended, 0 to 5. */
  resType: number
  resultText: string
}

/** Players in the order of their places; 3 is no result. */
export interface LiarOver extends GameOver {
  bolSelfRank: Flag
  allUser: { user: (SeatEntry & { userGame: { addExperience: number } })[] }
}
