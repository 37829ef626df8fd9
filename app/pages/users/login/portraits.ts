import { config } from '@/config'
import type { Sex } from '../../../../protocol/records'

/** How many pictures there are to draw from, for him and for her. */
const drawn = { nan: 68, nv: 73 }
const album = `${config.imgUrl}AIHead/`
const folderOf = (sex: Sex) => (sex === 1 ? 'nan' : 'nv')

export function drawPortrait(sex: Sex): string {
  const folder = folderOf(sex)
  return `${album}${folder}/${Math.ceil(Math.random() * drawn[folder])}.jpg`
}

/** A drawn picture of the other sex makes way for one that suits. A player's own stays. */
export const suiting = (portrait: string, sex: Sex) =>
  sex && portrait.startsWith(album) && !portrait.startsWith(`${album}${folderOf(sex)}/`) ? drawPortrait(sex) : portrait
