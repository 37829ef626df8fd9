import { config } from '@/config'
import type { Sex } from '../../../../protocol/records'

/** How many pictures there are to draw from, for him and for her. */
const drawn = { nan: 68, nv: 73 }

export function drawPortrait(sex: Sex): string {
  const folder = sex === 1 ? 'nan' : 'nv'
  return `${config.imgUrl}AIHead/${folder}/${Math.ceil(Math.random() * drawn[folder])}.jpg`
}
