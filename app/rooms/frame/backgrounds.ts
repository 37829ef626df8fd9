/** The places where a room can be, by the number that the service gives them. The first is the town itself, which the app draws. */
const places = ['town', 'campfire', 'harbour', 'terrace', 'forest', 'castle', 'festival', 'mountains', 'desert']

/** The picture of a place; none for the town. */
export const backgroundPicture = (index: number, time: 'day' | 'night') =>
  index > 1 && index <= places.length ? `/goods/room-${places[index - 1]}-${time}.svg` : undefined
