import { phase } from '../../../protocol/games/quick'
import { lineTypes } from '../../../protocol/lines'
import { addLine, keepNews, type Town } from '../town/town'

/** What somebody makes of a turn at night: the seats they think of or have chosen, and what they were told. */
export interface Choice {
  seats: number[]
  isFinal?: boolean
  told?: string
}

/** A town that needs no storyteller. */
export interface Quick extends Town {
  /** The roles that can be bought before the cards are dealt, and who bought one, by seat. */
  offers: number[]
  bought: Record<number, number>
  /** The present turn at night, by seat. */
  choices: Record<number, Choice>
  /** The free discussion has come to its nominations. */
  isOpen: boolean
  /** Who still speaks this morning; the first one has the word. */
  line: number[]
}

/** Whether somebody can be named for execution. The free discussion comes to it after a while. */
export const mayNominate = ({ status, isOpen }: Quick) => (status === phase.discussion && isOpen) || status === phase.lastDiscussion

/** Adds a line to the record that only this seat may read. */
export const tellAlone = (state: Quick, seat: number, content: string) =>
  addLine(keepNews(state, seat, content), { mType: lineTypes.event, content, to: [seat] })
