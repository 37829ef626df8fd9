import { createHash, timingSafeEqual } from 'node:crypto'

const digest = (text: string) => createHash('sha256').update(text).digest()

/** Compares a key without telling by its time how much of a guess was right. */
export const isKey = (given: unknown, key: string) => typeof given === 'string' && timingSafeEqual(digest(given), digest(key))
