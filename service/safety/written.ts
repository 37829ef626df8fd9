import type { Account } from '../accounts/account'
import { readJson } from '../json'
import { words } from '../shapes'
import { ownPicture, showPicture } from '../uploads/store'

/** What a player writes to whoever runs the service: words, pictures of their own, and how they can be reached. */
export const written = { content: words(500), file_json: words(2000), contact: words(100) }

const MOST_PICTURES = 3

/** Keeps the pictures that somebody sends, and answers their addresses. */
export function keepPictures(sent: string, { uId }: Account): string {
  const pictures = [readJson(sent)]
    .flat()
    .slice(0, MOST_PICTURES)
    .flatMap((url) => ownPicture(String(url), uId) ?? [])
  pictures.forEach(showPicture)
  return pictures.join(' ')
}
