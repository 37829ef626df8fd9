/*
 * Composes the icon as an SVG string and rasterises it at three sizes. Two gradients with both
 * stops at .5 switch colour sharply at x = 60, in opposite order, so the smile stays visible on
 * either half.
 */
import sharp from 'sharp'
import { ink, lamp, white } from './colours'
import { box, disc } from './shapes'

/** The app's own face, half lit and half dark, with a smile that goes through both. `corner` rounds the square. */
const icon = (corner: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120"><defs>` +
  `<linearGradient id="a" gradientUnits="userSpaceOnUse" x2="120"><stop offset=".5" stop-color="${lamp}"/><stop offset=".5" stop-color="${ink}"/></linearGradient>` +
  `<linearGradient id="b" gradientUnits="userSpaceOnUse" x2="120"><stop offset=".5" stop-color="${ink}"/><stop offset=".5" stop-color="${lamp}"/></linearGradient></defs>` +
  `<path fill="url(#a)" d="${box(0, 0, 120, 120, corner)}"/><path fill="${ink}" d="${disc(35, 49, 12)}"/><path fill="${white}" d="${disc(39, 45, 4)}"/>` +
  `<path fill="none" stroke="url(#b)" stroke-width="9.5" stroke-linecap="round" d="M73 54q12-18 24 0M34 79q26 26 52 0"/></svg>\n`

/**
 * The PNGs get square corners, from icon(0). Density follows the size, 115.2 for 192 pixels, so
 * one unit already renders at its final scale.
 */
const png = (size: number) =>
  sharp(Buffer.from(icon(0)), { density: (72 * size) / 120 })
    .resize(size, size)
    .png({ palette: true })
    .toBuffer()

export const icons = async () => ({
  'icon.svg': icon(28),
  'icon-192.png': await png(192),
  'icon-512.png': await png(512),
  'apple-touch-icon.png': await png(180),
})
