import type { AccountId } from '../../protocol/records'
import { Refusal } from '../api'
import { pick } from '../chance'
import { hidePicture, ownPicture, showPicture } from '../uploads/store'
import { onAccountChange } from './account'

/** How many pictures there are to choose from, for him and for her. */
const drawn = { nan: 68, nv: 73 }

/** A drawn portrait for a robot, by its sex: one that isn't `taken`, as long as there are any. */
export function anyPortrait(sex: 1 | 2, taken: ReadonlySet<string>) {
  const folder = sex === 1 ? 'nan' : 'nv'
  const all = Array.from({ length: drawn[folder] }, (_, at) => `/static/static1/AIHead/${folder}/${at + 1}.jpg`)
  const free = all.filter((portrait) => !taken.has(portrait))
  return pick(free.length ? free : all)
}

/** Whether a portrait is one of those that the app draws for everybody. */
export const isDrawn = (url: string) => {
  const [, folder, number] = /\/AIHead\/(nan|nv)\/([1-9]\d?)\.jpg$/.exec(url) ?? []
  return Boolean(folder) && Number(number) <= drawn[folder as keyof typeof drawn]
}

/** The portrait that somebody chose: a drawn one or their own upload, or a refusal. */
export function portraitOf(url: string, uId: AccountId): string {
  if (isDrawn(url)) return `/static/static1${url.slice(url.lastIndexOf('/AIHead/'))}`
  const own = ownPicture(url, uId)
  if (!own) throw new Refusal('请重新选择头像')
  return own
}

onAccountChange(({ portrait }, before) => {
  if (before.portrait === undefined) return
  hidePicture(before.portrait)
  showPicture(portrait)
})
