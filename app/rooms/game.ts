import type { Component } from 'vue'
import type { Category } from '@/resources/cache'
import type { SeatEntry } from '../../protocol/records'
import type { Poll } from '../../protocol/poll'
import type { RoomRoute } from '../../protocol/rooms'
import type { GameOver, RoomStatus } from '../../protocol/status'
import type { SeatLook } from './frame/look'

/** The answer to a poll: a newer status, the end of the stay, or nothing. */
export type PollAnswer<Status = RoomStatus> = { status: Status } | { removed: string } | undefined

export type Daytime = 'day' | 'night'

/** What a room shows now. It follows from the newest status alone, and nobody keeps it. */
export interface Scene {
  /** What happens, in words. */
  tip: string
  /** When that ends, in seconds of the service's clock; 0 shows no countdown. */
  until: number
  time: Daytime
  /** The seat that has the word; -1 while nobody has it alone. */
  floor: number
  /** The player is heard. */
  maySpeak: boolean
  /** No phase closes a microphone: people speak as they like for as long as the game goes on. */
  micStaysOpen?: true
  /** Where the player's voice is: at the table (0) or in a private room, by its number. */
  place: number
  /** What opens by itself now, by a name of the game's own: `useDue` follows it. */
  panel?: string
  /** What plays for as long as the scene says so. */
  music?: string
}

/** What a game announces, such as a death: it passes over the table once, for everybody to see. */
export interface Announcement {
  /** One line or two, such as "2号被处决". */
  text: string
  /** Whom it is about. */
  seats?: readonly number[]
  /** What befell them, such as "死亡": their picture goes dark. */
  fate?: string
  /** What they read themselves below the line, such as what they can still do. Their phone shakes. */
  own?: string
  /** The sounds that tell it. */
  cues?: readonly string[]
}

/** How a game names and draws one of its roles. */
export interface RoleCard {
  name: string
  picture: string
  colour: string
}

/** What a game tells the frame of its room. It is loaded with the room's page; all but the first four have a default. */
export interface RoomGame<Status extends RoomStatus = RoomStatus> {
  kind: RoomRoute
  status(poll: Poll): Promise<PollAnswer<Status>>
  /** How a game ended; nothing when it can't be had. */
  result(gameId: number): Promise<GameOver | undefined>
  /** The phases between which a game runs. */
  running: readonly [after: number, over: number]

  /** Where this game differs from every other: the frame knows the rest from the common part of the status. */
  scene?(status: Status): Partial<Scene>
  /** The sounds that a new status calls for, one after the other. They are the only thing that happens once. `before` is missing for whoever just came in. */
  cues?(now: Status, before?: Status): string[]
  /** Their sounds wait so many milliseconds from the beginning of the phase, until the table sees what has happened. */
  suspense?(status: Status): number
  /** The folder of its sounds. A phone that came straight here, by a link, fetches them while people gather. */
  sounds?: Category
  /** The phones lie on one table: they begin each sound together. */
  inStep?: true
  /** What a new status has brought. `DayNight` shows it, after the turn of day and night if there was one. */
  announcement?(now: Status, before: Status): Announcement | undefined
  /** What a seat shows beside its player. */
  dress?(seat: SeatEntry, status: Status): SeatLook | undefined
  /** Why the viewer may not write to all just now. */
  hush?(status: Status): string | undefined
  /** A page of the room's settings on which the host says who plays, where that is more than a number. */
  setup?: Component
  /** The page that explains the game, and the one that tells it aloud. */
  guide?: string
  lesson?: string
}
