import type { Flag, Who } from './records'

/**
 * Several operations share one address and are told apart by `actionType`.
 * Each table names the actions of one address and the keys that each takes beside the address's own.
 * Seats in texts are seat numbers joined by commas.
 */
export type Action<Table, Name extends keyof Table = keyof Table> = {
  [N in Name]: { actionType: N } & Table[N]
}[Name]

/** `g/submitaction`: what people do in a room, with `gId`. */
export interface GameActions {
  // Coming and going
  join: { source: number }
  /** As `join`, where a storyteller leads. */
  draveljoin: { source: number }
  spectate: { source: number }
  /** From watching to a free seat. */
  spectatesit: { seqId: number }
  /** From a seat to watching. */
  spectatetree: { seqId?: number }
  spectateout: object
  leave: object

  // Before the start
  ready: object
  start: object
  /** As `start`, in every room that came after the first Korvane ones. */
  dravelstart: object

  // Speaking
  /** Ends the own turn to speak. */
  vover: { lastMId?: number }
  dravelvover: object

  // Nominating and voting
  dravelnomination: { ySeqId: number }
  /** For or against the nominee, who may be nobody. */
  dravelvote: { vote: Flag; ySeqId: number | '' }

  // The cards of the quick room: who is chosen by night, who is only thought of, and the hunter's shot by day
  dravelskill: { ySeqId: string }
  dravelpreskill: { ySeqId: string }
  dravelkill: { ySeqId: string }

  // The early attack of Korvane's evil side
  fattack: object
  /** 1 agrees, 2 refuses. */
  fattackvote: { vote: 1 | 2 }

  // For the host alone; `yUId` is the other's public number
  kickout: { yUId: number }
  changehost: { yUId: number }
  kicktospectator: { yUId: number }
}

/** A choice in a room. Who knows the room but not its game joins by `zId`. */
export type GameAction = ({ gId: number } & Action<GameActions>) | { actionType: 'joinroom'; zId: number }

/** `z/zroomaction`: finds a room or opens one; `rooms.ts` has what each kind of room sends. */
export interface RoomActions {
  /** As it was typed. */
  search: { zId: number | string }
  create: NewRoom
  createdravel: NewRoom
  fast: NewRoom
  fastDravel: NewRoom
}

interface NewRoom {
  source: number
  fastType?: number
  gameType?: number
  zType?: number
}

/** `fl/flaction`: what people are to each other, with `yUId`. */
export interface FollowActions {
  add: object
  del: object
  /** `gId` when it happened in a room. */
  report: { option: number; gId?: number }
  /** 1 blocks, 2 lifts the block. */
  black: { type: 1 | 2 }
  blackstatus: object
}

/** `u/userlistaction`: reads people. */
export interface UserListActions {
  profile: { yUId: Who }
  search: { korvaneId: number }
  /** The next page begins after `flId`, the last `pageValue`. */
  follow: { flId?: number }
  fan: { flId?: number }
}

/** `g/tsubmit`: the team and the mission of Korvane, with `gId`. */
export interface TeamActions {
  tmsubmit: { seqIds: string }
  /** Settles the team, after it was submitted a second time. */
  tmconfirm: { seqIds: string }
  /** On the team: 1 agrees. */
  tmvote: { vote: number }
  /** The card laid for the mission. */
  tkvote: { vote: number }
}

/** `g/Seqaction`: the sword of the Lancelot room, with `gId`. */
export interface SwordActions {
  swordsubmit: { seqId: number }
  swordcut: { seqId: number }
  swordconfirm: { seqId: number }
  swordcancel: object
}
