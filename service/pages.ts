import { rows, type Value } from './database'

/** Lists that phones read a page at a time. */
export interface Page {
  /** The first one is 1. */
  page: number
  size: number
}

const MOST_ROWS = 50
/** Far beyond the last one. The database can't count to just any number. */
const LAST_PAGE = 1_000_000
const upTo = (most: number, asked: string | undefined, unless: number) => Math.min(most, Math.max(1, Math.floor(Number(asked)) || unless))

/** The page that a phone asks for, whatever it sends. */
export const pageAsked = (page: string | undefined, size?: string, unless = MOST_ROWS): Page => ({
  page: upTo(LAST_PAGE, page, 1),
  size: upTo(MOST_ROWS, size, unless),
})

/** A page of a list that lives in memory, such as rooms. */
export const onPage = <T>(all: readonly T[], { page, size }: Page): T[] => all.slice((page - 1) * size, page * size)

/** A page of what a statement finds, in its own order. The database alone sees the whole list. */
export const pageFrom = <Row>(select: string, values: Value[], { page, size }: Page): Row[] =>
  rows<Row>(`${select} limit ? offset ?`, ...values, size, (page - 1) * size)

/**
 * The newest rows that are older than a cursor, which is the `id` of the last row that the phone has; 0 begins with the newest.
 * What is added meanwhile moves nothing: no row comes twice and none is left out.
 */
export const rowsBefore = <Row extends { id: number }>(select: string, values: Value[], cursor: number, size: number): Row[] =>
  rows<Row>(`select * from (${select}) where id < ? order by id desc limit ?`, ...values, cursor || Number.MAX_SAFE_INTEGER, size)
