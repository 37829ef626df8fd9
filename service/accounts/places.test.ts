/*
 * Checks that coordinates are named after the closest listed city, and that Paris, far from them
 * all, gives an empty string.
 */
import { expect, it } from 'vitest'
import { placeNear } from './places'

it.each([
  ['Nanshan, Shenzhen', 113.93, 22.53, '深圳附近'],
  ['Kowloon', 114.17, 22.31, '香港附近'],
  ['Kunshan', 120.98, 31.38, '苏州附近'],
  ['Paris', 2.35, 48.86, ''],
])('tells %s by the nearest city', (_where, longitude, latitude, place) => expect(placeNear(longitude, latitude)).toBe(place))
