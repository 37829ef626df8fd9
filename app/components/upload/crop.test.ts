/*
 * Checks the crop arithmetic on one landscape photo under a 300 px frame.
 */
import { expect, it } from 'vitest'
import { areaOf, fit, move, zoom } from './crop'

const photo = { width: 4000, height: 3000 }
/**
 * Scale 0 is raised to the least that fills the frame, 300 / 3000 = 0.1.
 */
const start = fit({ x: 2000, y: 1500, scale: 0 }, photo, 300)

it('begins with the largest square in the middle', () => expect(areaOf(start, 300)).toEqual({ x: 500, y: 0, width: 3000, height: 3000 }))

it('never shows what is beside the picture, however far it is pulled or shrunk', () => {
  expect(areaOf(fit(move(start, 9999, 9999), photo, 300), 300)).toMatchObject({ x: 0, y: 0 })
  // The middle stops at 4000 - 1500 = 2500, so the left edge stops at 1000.
  expect(areaOf(fit(move(start, -9999, 0), photo, 300), 300)).toMatchObject({ x: 1000 })
  expect(fit(zoom(start, 0.1), photo, 300)).toEqual(start)
})

it('zooms into what is under the fingers', () => {
  const near = zoom(start, 2, 100, -50)
  const under = ({ x, y, scale }: typeof near) => [x + 100 / scale, y - 50 / scale]
  expect(under(near)).toEqual(under(start))
})
