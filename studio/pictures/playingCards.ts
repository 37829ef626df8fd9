/*
 * Draws the fronts from a table of faces, and one common back, on cards of 150 × 210 units. A
 * front stacks paper, a coloured disc, the figure and the corner letter, which appears a second
 * time upside down. Front and back share the paper, so both have the same outline. The figures use
 * the 120-unit grid of the other drawings and are scaled when placed.
 */
import { blue, cream, ink, lamp, moon, night, pink, red, slate, violet, white, yellow } from './colours'
import { body, type Drawing, eye, face, line, mark, type Palette, smile, wink } from './drawing'
import { objects } from './art'
import { box, disc, star } from './shapes'
import { svg } from './svg'

/** The cards of the liar's table: a queen, a king, an ace, a joker, and the back that hides them. */

const [width, height] = [150, 210]
const middle = width / 2

/**
 * Shared by the queen and the king. It is symmetrical about x = 60, with its base on y = 42 from
 * 36 to 84, so both heads must be centred on 60 to fit under it.
 */
const crown = 'M36 42l-6-24 16 9 14-17 14 17 16-9-6 24z'

interface Face {
  /**
   * Fills the disc behind the figure; the paper stays cream.
   */
  colour: string
  /** The letter in the corners, in strokes on 20 × 24. */
  letter: string
  figure: Drawing
}

/**
 * The key is the file name, capitals included. Figures are painted from back to front, with crown
 * and features last. The joker's face is split at x = 60 into a cream and an ink half, which is
 * why the wink and the second smile are given cream: they lie on the dark side.
 */
const faces: Record<string, Face> = {
  Q: {
    colour: pink,
    letter: 'M10 2a8 9.5 0 1 0 .1 0zM12 16l7 8',
    figure: [
      body(red, 'M60 28q38 0 38 44 0 22 8 32H14q8-10 8-32 0-44 38-44z'),
      body(cream, disc(60, 68, 25, 27)),
      body(yellow, crown),
      mark(red, disc(60, 31, 4)),
      ...face(60, 66, 11, 6),
      ...smile(60, 80, 11),
    ],
  },
  K: {
    colour: blue,
    letter: 'M3 2v21M17 2L4 14M8 11l10 12',
    figure: [
      body(cream, disc(60, 58, 29, 27)),
      body(white, 'M29 60q8 8 18 6 13-9 26 0 10 2 18-6 4 46-31 50-35-4-31-50z'),
      body(lamp, crown),
      mark(blue, disc(60, 31, 4)),
      ...face(60, 56, 12, 6),
      ...smile(60, 80, 12),
    ],
  },
  A: {
    colour: yellow,
    letter: 'M1 23L10 2l9 21M5 16h10',
    figure: [body(lamp, star(60, 62, 54, 5, 0.56)), ...face(60, 62, 12, 7), ...smile(60, 78, 13)],
  },
  Joker: {
    colour: violet,
    letter: 'M13 2v14q0 7-6 7-5 0-6-6',
    figure: [
      body(red, 'M60 56Q46 22 18 28 8 36 10 56q10-12 18-4 4 8 2 18z'),
      body(night, 'M60 56q14-34 42-28 10 8 8 28-10-12-18-4-4 8-2 18z'),
      body(lamp, 'M36 60q4-36 24-50 20 14 24 50z'),
      body(yellow, disc(10, 60, 7), disc(110, 60, 7), disc(60, 10, 7)),
      body(cream, 'M60 52q-20-4-30 6-2 34 30 50z'),
      body(ink, 'M60 52q20-4 30 6 2 34-30 50z'),
      ...eye(47, 70, 6.5),
      ...wink(73, 70, 6.5, cream),
      ...smile(52, 85, 9),
      ...smile(68, 85, 9, cream),
    ],
  },
}

const paper = (palette: Palette, colour: string) => `<path fill="${palette.paint(colour, middle)}" d="${box(0, 0, width, height, 18)}"/>`

const front =
  ({ colour, letter, figure }: Face) =>
  (palette: Palette) => {
    // The move is applied outside the scaling, so the margin stays 13 while the letter grows from
    // 20 × 24 to 25 × 30. The second copy is turned by 180 degrees around the card's centre at 75,
    // 105, which takes the point 13, 13 to 137, 197.
    const corner = `<g transform="translate(13 13) scale(1.25)">${palette.shape(line(ink, 5, letter))}</g>`
    return [
      paper(palette, cream),
      `<path fill="${palette.paint(colour, middle)}" d="${disc(middle, 110, 56)}"/>`,
      palette.place(figure, middle, 108, 0.94),
      corner,
      `<g transform="rotate(180 ${middle} ${height / 2})">${corner}</g>`,
    ].join('')
  }

/**
 * The star centres keep their places under a half turn: 26, 30 lands on 124, 180. Move them in
 * pairs to keep that.
 */
const back = (palette: Palette) =>
  [
    paper(palette, cream),
    `<path fill="${palette.paint(slate, middle)}" d="${box(9, 9, width - 18, height - 18, 11)}"/>`,
    `<path fill="${palette.paint(night, middle)}" d="${disc(middle, height / 2, 54)}"/>`,
    `<path fill="${palette.paint(moon, middle)}" d="${star(middle, 32, 11)}${star(middle, height - 32, 11)}${star(26, 30, 6)}${star(124, 30, 6)}${star(26, 180, 6)}${star(124, 180, 6)}"/>`,
    palette.place(objects.moon, middle, height / 2, 0.82),
  ].join('')

export const playingCards = () => ({
  ...Object.fromEntries(Object.entries(faces).map(([card, drawn]) => [`${card}.svg`, svg(width, height, front(drawn))])),
  'back.svg': svg(width, height, back),
})
