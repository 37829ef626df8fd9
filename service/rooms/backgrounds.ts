import type { RoomBackground } from '../../protocol/status'
import { flag } from '../api'
import type { Room } from './room'

/** Pictures that every room may have, by their number. */
const free = ['月夜小镇', '林间篝火', '雾港灯塔', '星空露台']

export const isBackground = (index: number) => Number.isInteger(index) && index >= 1 && index <= free.length

export const backgrounds = ({ background }: Room): RoomBackground[] =>
  free.map((name, at) => ({ goods_id: '', goods_index: at + 1, name, can_use: 1, now_use: flag(at + 1 === background) }))
