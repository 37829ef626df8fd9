import { blue, cream, dusk, ink, lamp, red, white } from '../colours'
import { body, eye, face, line, mark, smile, wink, type Drawing } from '../drawing'
import { box, disc, scallops, star } from '../shapes'

/** One object for each kind of room; the quick story room has the imp. */
export const roomObjects = {
  story: [
    body(lamp, star(60, 18, 12)),
    body(cream, 'M60 40Q40 26 16 32v56q26-5 44 8z'),
    body(cream, 'M60 40q20-14 44-8v56q-26-5-44 8z'),
    line(dusk, 4, 'M28 76q11-1 19 3M92 76q-11-1-19 3'),
    ...eye(39, 58, 8),
    ...wink(81, 58, 8),
  ],
  cards: [
    body(lamp, 'M66 20l30 8q7 2 5 9L86 94q-2 6-8 5l-26-7z'),
    body(cream, box(20, 22, 58, 76, 9)),
    mark(red, 'M32 30l6 7-6 7-6-7zM66 76l6 7-6 7-6-7z'),
    ...face(49, 56, 11, 6),
    line(ink, 4, 'M43 71h12'),
  ],
  cup: [
    line(lamp, 8, 'M34 34H22q0 26 18 32M86 34h12q0 26-18 32'),
    body(cream, 'M32 20h56v28q0 26-22 32v10h12q6 0 6 10H36q0-10 6-10h12V80Q32 74 32 48z'),
    ...face(60, 44, 13, 6.5),
    ...smile(60, 58, 14),
  ],
  sword: [
    body(cream, 'M60 10l13 15v46H47V25z'),
    mark(ink, 'M60 8l15 16v49H60z'),
    body(lamp, box(32, 70, 56, 10, 5)),
    body(dusk, box(54, 82, 12, 14)),
    body(lamp, disc(60, 102, 7)),
    ...eye(53.5, 42, 4),
    ...wink(67, 42, 4, cream),
  ],
  quill: [
    line(dusk, 4, 'M54 66Q66 40 90 18'),
    body(white, 'M58 54Q58 20 96 12q8 30-26 48-5 3-8 1z'),
    line(lamp, 4, 'M62 60Q74 38 92 18'),
    body(cream, 'M36 60h36v10q14 4 14 18 0 12-10 12H32q-10 0-10-12 0-14 14-18z'),
    body(lamp, box(34, 54, 40, 9, 3)),
    ...face(54, 82, 13, 6),
    ...smile(54, 92, 9),
  ],
  table: [
    body(blue, disc(36, 26, 8), 'M36 32q12 2 12 18H24q0-16 12-18z'),
    body(red, disc(84, 26, 8), 'M84 32q12 2 12 18H72q0-16 12-18z'),
    body(cream, scallops(20, 54, 80, 28, 5)),
    body(lamp, box(14, 46, 92, 11, 5)),
    line(dusk, 8, 'M34 94v8M86 94v8'),
    ...face(60, 70, 12, 6),
    ...smile(60, 80, 10),
  ],
  sofa: [
    body(cream, 'M26 74V42q0-16 16-16h36q16 0 16 16v32z'),
    body(lamp, 'M14 58q0-8 9-8t9 8v16h56V58q0-8 9-8t9 8v28q0 8-8 8H22q-8 0-8-8z'),
    line(ink, 7, 'M30 98v4M90 98v4'),
    ...face(60, 48, 14, 6.5),
    ...smile(60, 61, 12),
  ],
} satisfies Record<string, Drawing>
