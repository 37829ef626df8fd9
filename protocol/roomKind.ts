import type { Action, RoomActions } from './actions'

/** What `z/zroomaction` gets. Unless said otherwise it is game type 1 of Korvane, or of Drovask for the `dravel` actions. */
export type Opening = Action<RoomActions, Exclude<keyof RoomActions, 'search'>>

/** The games that a room can change to, by `zType`. */
export type Switch = 0 | 2 | 3

/** How a kind of room is offered. */
interface Tile {
  title: string
  note: string
  /** The drawn object that stands for it, and its colour. */
  art: string
  look: string
}

/** All that tells one kind of room from another, beside the rules of its game and how its table looks. */
export interface RoomKind {
  zType: number
  gameType: number
  /** What is played there: several kinds of room may play one game. */
  game: string
  /** Names its page. */
  route: string
  /** One for each variant that the creator of a room can choose. */
  tiles: readonly Tile[]
  /** How people take a seat. */
  join: 'join' | 'draveljoin'
  /** Seats at the table, without that of whoever leads. */
  table: number
  /** How many may play, and how many a new room is set to, by the variant that its creator chose. */
  players: { min: number; max: number; variants: readonly [first: number, second: number] }
  /** Opens a room of one's own. Where `fastType` stands, the variant that the player chose takes its place. */
  create: Opening
  /** Finds a room with a free seat. */
  match: Opening
  /** The rooms that robots keep open: of which variant, and how many like to sit there. */
  lively: readonly (readonly [variant: 0 | 1, company: number])[]

  /** Who sits apart and leads: always the host, or whoever takes the seat. */
  leader?: 'host' | 'anybody'
  /** Robots come at once, and a full table begins without being told to. */
  hurried?: true
  /** People write, or sit around one table: no voice is carried. */
  silent?: true
  /** A new room is for friends alone, until its host lets others in. */
  secluded?: true

  /** The host may put players out of a running game, too: a robot plays on in their place. */
  replaces?: true
  /** The host chooses how many can play. */
  resizable?: true
  background?: true
  /** Friends are invited before a game, not into the middle of it. */
  closes?: true
  /** The host has a notice for everybody. */
  notice?: true
  /** Medals are handed over at the table, once its result was read. Elsewhere they wait for the home page. */
  medals?: true
  /** A player who sits there alone can't become a spectator: there would be nobody to watch. */
  company?: true
  /** What the room can play instead, while nobody plays. */
  switches?: readonly Switch[]
  /** What players have beside the game: gifts, and a line to everybody. Around one table nobody needs any. */
  extras?: {
    /** Into the game's record, or as a comment that flies by. */
    line: 'chatInput' | 'danmuInput'
    /** Those who watch write, too. */
    watchersWrite?: true
    /** How many characters a line may have, where that is told. */
    longest?: number
    /** In some rooms only for those who have topped up before. */
    wheel?: true | 'recharged'
  }

  /** What friends read who are invited: a headline, and the text after the room's number. `typeNmae` names the kind in links. */
  invitation: { typeNmae: string; title: string; text: (size: number) => string }
  /** What the badge says that leads back to the room, where it has words of its own. */
  badge?: string
  /** The room's name in statistics, and what they hear as a game starts: how long its players waited, and that somebody in their first week plays. */
  statistics: { name: string; waited?: string; began?: string }
}
