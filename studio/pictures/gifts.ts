/*
 * Wraps each gift drawing in a 120-unit SVG named by its key.
 */
import { gifts } from './objects/gifts'
import { svg } from './svg'

export const giftFiles = () =>
  Object.fromEntries(Object.entries(gifts).map(([name, drawing]) => [`${name}.svg`, svg(120, 120, (p) => p.draw(drawing))]))
