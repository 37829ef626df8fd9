/** Outlines, as the text of an SVG path. */

export const disc = (x: number, y: number, rx: number, ry = rx) =>
  `M${x - rx} ${y}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0z`

export const box = (x: number, y: number, width: number, height: number, r = 0) =>
  r
    ? `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}z`
    : `M${x} ${y}h${width}v${height}h${-width}z`

/** A house, a door, a window: straight sides under a half circle. */
export const arch = (x: number, y: number, width: number, height: number) =>
  `M${x} ${y + height}v${width / 2 - height}a${width / 2} ${width / 2} 0 0 1 ${width} 0v${height - width / 2}z`

export const polar = (x: number, y: number, r: number, degrees: number): [number, number] => [
  x + r * Math.cos((degrees * Math.PI) / 180),
  y + r * Math.sin((degrees * Math.PI) / 180),
]

/** `waist` is how deep the edge falls between two points, as a share of the radius. */
export const star = (x: number, y: number, r: number, points = 4, waist = 0.38, turned = -90) => {
  const corners = Array.from({ length: points * 2 }, (_, i) => polar(x, y, i % 2 ? r * waist : r, turned + (i * 180) / points))
  return `M${corners.map((corner) => corner.join(' ')).join('L')}z`
}

export const heart = (x: number, y: number, r: number) =>
  `M${x} ${y + r}C${x - 0.9 * r} ${y + 0.45 * r} ${x - 1.15 * r} ${y} ${x - 1.05 * r} ${y - 0.35 * r}` +
  `C${x - 0.95 * r} ${y - 0.95 * r} ${x - 0.25 * r} ${y - 1.05 * r} ${x} ${y - 0.4 * r}` +
  `C${x + 0.25 * r} ${y - 1.05 * r} ${x + 0.95 * r} ${y - 0.95 * r} ${x + 1.05 * r} ${y - 0.35 * r}` +
  `C${x + 1.15 * r} ${y} ${x + 0.9 * r} ${y + 0.45 * r} ${x} ${y + r}z`

export const flame = (x: number, y: number, r: number) =>
  `M${x} ${y - 1.5 * r}q${1.9 * r} ${1.9 * r} 0 ${2.5 * r}q${-1.9 * r} ${-0.6 * r} 0 ${-2.5 * r}z`

/** A row of scallops that hangs from `y`: curtains, awnings, table cloths. */
export const scallops = (x: number, y: number, width: number, depth: number, count: number) => {
  const r = width / count / 2
  return `M${x} ${y}h${width}v${depth}${`a${r} ${r} 0 0 1 ${-2 * r} 0`.repeat(count)}z`
}
