import type { FullScreenItem, GiftQueueItem } from '../session/feed'

/** A pair of banner lanes: what each shows, and the lane that is next in turn. */
export interface Lanes {
  shown: readonly [GiftQueueItem | undefined, GiftQueueItem | undefined]
  marker: Lane
}
export type Lane = 0 | 1

export const emptyLanes: Lanes = { shown: [undefined, undefined], marker: 0 }

const isSameGift = (one: GiftQueueItem, other: GiftQueueItem) =>
  one.toUser === other.toUser && one.fromUser === other.fromUser && one.giftId === other.giftId

const isRepeat = (one: GiftQueueItem, other: GiftQueueItem) =>
  (Object.keys(other) as (keyof GiftQueueItem)[]).every((key) => key === 'giftNum' || key === 'mId' || one[key] === other[key])

/** Puts a gift on one of the lanes. A repeat of what a lane shows adds to its count there. */
export function place({ shown, marker }: Lanes, gift: GiftQueueItem): Lanes & { at: Lane } {
  const put = (at: Lane, next: Lane) => {
    const held = shown[at]
    const isMore = held && isSameGift(held, gift)
    const item = isMore ? { ...gift, giftNum: gift.giftNum + held.giftNum } : gift
    return { shown: (at ? [shown[0], item] : [item, shown[1]]) as Lanes['shown'], marker: next, at }
  }
  const [first, second] = shown
  if (first && second) {
    if (isSameGift(first, gift)) return put(0, 1)
    if (isSameGift(second, gift)) return put(1, 0)
    return put(marker, 0)
  }
  const [free, other]: [Lane, Lane] = first ? [1, 0] : [0, 1]
  return shown[other] && isRepeat(shown[other], gift) ? put(other, free) : put(free, other)
}

export const clear = ({ shown, marker }: Lanes, lane: Lane): Lanes => ({
  shown: lane ? [shown[0], undefined] : [undefined, shown[1]],
  marker,
})

/** With more than this waiting, nobody wants to see the same animation again and again. */
const LONG = 6

/** The first in line is left out when many wait and the same one comes again. */
export const isSurplus = ([first, ...others]: readonly FullScreenItem[]) =>
  others.length >= LONG && others.some(({ picUrl }) => picUrl === first?.picUrl)
