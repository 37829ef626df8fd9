/** The backgrounds of rooms, by the number that the service gives them. The first is the town itself, which the app draws. */
const backgrounds = ['town', 'campfire', 'harbour', 'terrace', 'forest', 'castle', 'festival', 'mountains', 'desert']

/** The picture of a background; none for the town. */
export const backgroundPicture = (index: number, time: 'day' | 'night') =>
  index > 1 && index <= backgrounds.length ? `/goods/room-${backgrounds[index - 1]}-${time}.svg` : undefined
