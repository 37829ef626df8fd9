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

/** What a phone asks for, which may be anything. */
export const pageAsked = (page: string | undefined, size?: string, unless = MOST_ROWS): Page => ({
  page: upTo(LAST_PAGE, page, 1),
  size: upTo(MOST_ROWS, size, unless),
})

export const onPage = <T>(all: readonly T[], { page, size }: Page): T[] => all.slice((page - 1) * size, page * size)
