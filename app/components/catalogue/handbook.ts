import { inLines } from '@/utils/text'

export interface Chapter {
  title: string
  content: string
}

/** The chapter of this title, else the one at its place, else all. */
export const chosen = (chapters: readonly Chapter[], title: string | undefined, at: number) => {
  const one = title && (chapters.find((chapter) => chapter.title === title) ?? chapters[at])
  return one ? [one] : chapters
}

/** A short first line heads a paragraph. */
const HEADING = 16

export const paragraphs = (chapters: readonly Chapter[]) =>
  chapters
    .flatMap(({ content }) => inLines(content).split(/\n{2,}/))
    .filter(Boolean)
    .map((paragraph) => {
      const [first = '', ...rest] = paragraph.split('\n')
      return rest.length && first.length <= HEADING ? { title: first, text: rest.join('\n') } : { title: '', text: paragraph }
    })
