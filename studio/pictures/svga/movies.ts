/*
 * Describes animations as scenes and renders them to packed SVGA buffers. The table of scenes is
 * filled while the module loads, with speaking, framing, crossing and arriving making those that
 * share a pattern; rendering waits until movies is called, which hands one scene after another to
 * film. The table calls crossing, arriving and sea from further down, which works because function
 * declarations are hoisted, while the const helpers it calls have to stay above it. Actors that
 * must move together read their place from one shared function of time, such as flight, rise or
 * lift.
 */
import { type CastName, objects } from '../art'
import { blue, cream, lamp, mix, pink, red, white, yellow } from '../colours'
import { body, line, mark, type Drawing } from '../drawing'
import { entrances, ribbon, strip, type Entrance } from '../entrances'
import { framed, frames } from '../frames'
import { gifts } from '../objects/gifts'
import { arch, disc, flame, heart, polar, star } from '../shapes'
import { svg } from '../svg'
import { nightRaven } from '../thumbs'
import {
  actor,
  appear,
  burst,
  cloud,
  colourOf,
  drop,
  many,
  object,
  picture,
  rain,
  ring,
  scatter,
  sparkle,
  turningRays,
  twinkles,
} from './cast'
import { between, cruise, into, out, part, pop, shown, swing } from './motion'
import { film, type Actor, type Scene } from './stage'

/**
 * Poses are written in stage units, with 375 as the middle of a 750 wide stage, so another size
 * here means moving the actors too.
 */
const full = { width: 750, height: 1334 }
const band = { width: 750, height: 450 }
const square = { width: 550, height: 550 }

/** Rings that leave a speaking face; the movie goes round without a seam. */
const speaking = (colour: string, extra: Actor[] = []): Scene => ({
  width: 240,
  height: 240,
  seconds: 1.8,
  actors: [
    ...many(3, (i) =>
      actor(ring(colour), 232, (time) => {
        // The rings run a third of a cycle apart: at time 0 their shares are 0, 1/3 and 2/3. The
        // remainder sends a ring from 1 back to 0, a jump that can't be seen because alpha is
        // close to 0 by then. The 1.8 has to equal the scene's seconds, or the end won't meet the
        // start.
        const share = (time / 1.8 + i / 3) % 1
        return { x: 120, y: 120, scale: between(0.57, 0.98, share), alpha: 0.9 * (1 - share) }
      }),
    ),
    ...extra,
  ],
})

const orbit = (image: string, count: number) =>
  many(count, (i) =>
    actor(image, 30, (time) => {
      // In 1.8 s a charm moves on by one place, not by a full circle: with 5 of them that is 72
      // degrees. As they share one image and one scale, the end still matches the start. The -90
      // puts the first one at the top.
      const [x, y] = polar(120, 120, 88, (i * 360) / count + (time / 1.8) * (360 / count) - 90)
      return { x, y, scale: 0.8 + 0.2 * Math.sin((time / 1.8) * 2 * Math.PI) }
    }),
  )

/** A frame whose parts sway around the portrait, one against the other; it goes round. */
const framing = (parts: Drawing[], sway: number, extra: Actor[] = []): Scene => ({
  width: 240,
  height: 240,
  seconds: 2,
  actors: [...parts.map((drawing, i) => actor(framed(drawing), 240, (time) => ({ x: 120, y: 120, turn: sway * wave(time, i) }))), ...extra],
})

/**
 * wave repeats after 2 s, the length of a framing scene, so a twinkle loops along with the parts.
 * Its scale moves between 0.5 and 1.1.
 */
const twinkle = (x: number, y: number, size: number, late = 0) =>
  actor(sparkle(cream), size, (time) => ({ x, y, scale: 0.8 + 0.3 * wave(time, late), turn: 12 * wave(time, late) }))

/**
 * The first entry of objects.beer gives way to an open loop on the left, from x 28 out to 12, and
 * the rest is kept. Reordering that drawing would drop a different shape here.
 */
const leftHanded: Drawing = [line(lamp, 9, 'M28 54h-7q-9 0-9 9v12q0 9 9 9h7'), ...objects.beer.slice(1)]

const petal = picture([mark(red, 'M60 8q46 34 0 104Q14 42 60 8z')])

const scenes: Record<string, Scene> = {
  speak: speaking('#c3ff9b'),
  'speak-stars': speaking(yellow, orbit(sparkle(cream), 5)),
  'speak-hearts': speaking(pink, orbit(picture([body(red, heart(60, 60, 46))]), 4)),

  'speak-sun': speaking(lamp, orbit(picture([mark(yellow, star(60, 60, 56, 8, 0.62))]), 6)),
  'speak-pink': speaking('#ffa9c5', orbit(picture([mark(pink, disc(40, 84, 24), 'M56 84V18l42 12v18L68 40v44z')]), 4)),
  'speak-sea': speaking('#5fd4ff', orbit(picture([mark('#d6f6ff', disc(60, 60, 40)), mark(blue, disc(60, 60, 26))]), 5)),

  'frame-moon': framing([frames.moon.slice(0, 2)], 3, [twinkle(168, 26, 34), twinkle(208, 60, 24, 0.6), twinkle(196, 18, 16, 1.2)]),
  'frame-blaze': framing(
    frames.blaze.map((shape) => [shape]),
    4,
  ),

  ...Object.fromEntries(Object.entries(entrances).map(([name, entrance]) => [`entrance-${name}`, arriving(entrance)])),

  'level-up': {
    width: 750,
    height: 550,
    seconds: 2.6,
    actors: [
      turningRays(375, 290, 0, 2.6),
      ...burst(375, 270, 0.35, { count: 16, reach: 330 }),
      actor(object('cup'), 300, appear(375, 290, 0.05, 2.55)),
      actor(object('crown'), 150, (time) => {
        // Waits until the cup has grown, which ends at 0.5 s, then drops from above the stage and
        // arrives at 1 s. The fade is complete at 2.5, just when the crown goes.
        if (time < 0.6 || time > 2.5) return undefined
        return {
          x: 375,
          y: between(-90, 118, out(part(time, 0.6, 1))) + 8 * Math.sin(time * 4),
          alpha: 1 - part(time, 2.2, 2.5),
          turn: 5 * Math.sin(time * 5),
        }
      }),
      ...rain({ width: 750, height: 550 }, 0.4, 2.6),
    ],
  },

  'effect-rocket': {
    ...band,
    seconds: 2.8,
    actors: [
      ...many(5, (i) =>
        actor(cloud, 150, (time) => ({
          x: between(900 + i * 130, -400 + i * 90, time / 2.8),
          y: 90 + 290 * scatter(i),
          alpha: 0.35 * shown(time, 0, 2.8),
        })),
      ),
      ...many(14, (i) =>
        actor(sparkle(colourOf(i)), 44, (time) => {
          // One spark every 0.15 s. Its place comes from flight at the moment of its birth, not at
          // the current time, so it stays behind while the rocket flies on.
          const born = 0.2 + i * 0.15
          const age = part(time, born, born + 0.9)
          if (!age || age === 1) return undefined
          return {
            x: flight(born) - 120 - 30 * age,
            y: 225 + 40 * Math.sin(born * 4) + 70 * (scatter(i) - 0.5),
            scale: 1 - age,
            turn: 90 * age,
          }
        }),
      ),
      actor(object('rocket'), 240, (time) => ({ x: flight(time), y: 225 + 40 * Math.sin(time * 4), turn: 90 + 10 * Math.cos(time * 4) })),
    ],
  },
  'effect-piglet': crossing('piglet', 230, (i) => sparkle(colourOf(i)), 30),
  'effect-roses': crossing('rose-boat', 290, () => petal, 12),
  'effect-pumpkin': crossing('pumpkin', 260, (i) => sparkle(i % 2 ? yellow : lamp), 8),
  'effect-ravens': {
    ...band,
    seconds: 3,
    actors: many(7, (i) =>
      actor(picture(nightRaven), 90 + 50 * (i % 3), (time) => ({
        x: between(-160 - 90 * i, 1500 - 90 * i, time / 3),
        y: 90 + 280 * scatter(i) + 26 * Math.sin(time * 5 + i),
        squash: 0.9 + 0.1 * Math.sin(time * 22 + i),
        turn: 8 * Math.cos(time * 5 + i),
      })),
    ),
  },
  'effect-moonrise': {
    ...full,
    seconds: 3.2,
    actors: [
      ...twinkles(750, 900, 3.2),
      ...[1.9, 1.45].map((reach) =>
        actor(picture([mark(white, disc(60, 60, 60))]), 480, (time) => ({
          x: 375,
          y: rise(time),
          scale: reach * (1 + 0.03 * Math.sin(time * 4)),
          alpha: 0.1 * shown(time, 0.6, 3, 0.5),
        })),
      ),
      actor(object('moon'), 480, (time) => ({
        x: 375,
        y: rise(time),
        scale: 1 - 0.3 * into(part(time, 2.6, 3.2)),
        alpha: 1 - part(time, 2.8, 3.2),
      })),
      ...many(7, (i) =>
        actor(
          picture([
            body(mix('#2c3775', '#1a2149', (i % 3) / 2), arch(14, 4, 92, 112)),
            mark('#ffb35c', arch(38, 40, 14, 18), arch(70, 40, 14, 18)),
          ]),
          230,
          (time) => ({
            x: 30 + i * 115,
            y: between(1480, 1230 + 50 * (i % 2), pop(part(time, 0.1 + 0.07 * i, 0.7 + 0.07 * i))) + 320 * into(part(time, 2.7, 3.2)),
          }),
        ),
      ),
    ],
  },

  'gift-cheers': {
    ...square,
    seconds: 2.2,
    actors: [
      ...burst(275, 190, 0.75, { count: 14, reach: 230 }),
      ...[-1, 1].map((side) =>
        actor(picture(side < 0 ? leftHanded : objects.beer), 270, (time) => {
          // Rises to 1 at 0.75 s, when the stars burst, then sinks to 0.65 by 1.1 s. The middles
          // of the mugs thus come within 84 units of 275 and come to rest about 107 away from it.
          const clink = swing(part(time, 0.35, 0.75)) - 0.35 * swing(part(time, 0.75, 1.1))
          // side is -1 or 1 and mirrors both the offset and the lean: the left mug turns up to 16
          // degrees clockwise, the right one as far the other way.
          return {
            x: 275 + side * between(150, 84, clink),
            y: 300 - 20 * clink,
            turn: side * -16 * clink,
            scale: pop(part(time, 0, 0.3)) * (1 - into(part(time, 1.9, 2.2))),
          }
        }),
      ),
    ],
  },
  'gift-car': {
    ...band,
    seconds: 3,
    actors: [
      ...many(10, (i) =>
        actor(cloud, 110, (time) => {
          // Puffs start at 1.9 s, the moment the car begins to leave, and follow each other by
          // 0.05 s. An age of 0 counts as false, so a puff isn't shown before its turn.
          const age = part(time, 1.9 + i * 0.05, 2.6 + i * 0.05)
          return age && age < 1
            ? { x: 520 + 22 * i, y: 350 - 60 * age - 20 * scatter(i), scale: 0.4 + 0.7 * age, alpha: 0.7 * (1 - age) }
            : undefined
        }),
      ),
      actor(picture(gifts.car), 360, (time) => {
        // Inside this function the name is a number and hides the function arriving further down.
        const arriving = out(part(time, 0, 0.9))
        const leaving = into(part(time, 1.9, 2.8))
        // Leaving is taken off the parked place, so x goes from 970 to 375 and on to -325 at 2.8
        // s, where the 360 wide picture is past the left edge. The shaking stops when the car sets
        // off, and the second tilt begins 0.2 s before that.
        return {
          x: between(970, 375, arriving) - 700 * leaving,
          y: 260 + (time < 1.9 ? 3 * Math.sin(time * 30) : 0),
          turn: 7 * swing(part(time, 1.7, 2)) - 5 * (1 - arriving),
        }
      }),
    ],
  },
  'gift-fireworks': {
    ...full,
    seconds: 3.6,
    actors: [0, 1, 2, 3, 4, 5].flatMap((i) => {
      // scatter keeps the goals between 140 and 610 across and between 240 and 720 down. The first
      // goes to about 430, 300 and starts at 0.1 s; the others follow 0.4 s apart.
      const [x, y, start] = [140 + 470 * scatter(i), 240 + 480 * scatter(i, 1), 0.1 + i * 0.4]
      return [
        actor(sparkle(cream), 40, (time) => {
          // The climb lasts 0.55 s and the explosion begins after 0.5 s, so the two overlap and
          // leave no gap. x moves evenly while y slows down, which bends the path.
          const share = part(time, start, start + 0.55)
          return share && share < 1 ? { x: between(375, x, share), y: between(1360, y, out(share)), scale: 1 - 0.4 * share } : undefined
        }),
        actor(picture(gifts.fireworks), 380, (time) => {
          // Pops open in the first 45 hundredths of its one second; the squared term lets it sag
          // by up to 40 units while it fades.
          const share = part(time, start + 0.5, start + 1.5)
          return share && share < 1 ? { x, y: y + 40 * share ** 2, scale: pop(part(share, 0, 0.45)), alpha: 1 - into(share) } : undefined
        }),
        ...burst(x, y, start + 0.5, { count: 10, reach: 270, size: 44, seconds: 1.2, salt: i }),
      ]
    }),
  },
  'gift-whale': {
    ...full,
    seconds: 3.4,
    actors: [
      ...twinkles(750, 700, 3.4, 8),
      actor(picture(gifts.whale), 520, (time) => {
        // Half a sine wave makes the leap: y is 1330 at both ends and 550 at the top, reached at
        // 1.6 s with x at 375. The turn runs from 50 to -60 over the same stretch, so the body
        // follows the curve.
        const share = part(time, 0.5, 2.7)
        if (!share || share === 1) return undefined
        return { x: between(790, -40, share), y: 1330 - 780 * Math.sin(Math.PI * share), turn: between(50, -60, share) }
      }),
      ...burst(640, 1120, 0.75, { count: 14, reach: 300, size: 64, of: drop }),
      ...burst(110, 1120, 2.4, { count: 14, reach: 300, size: 64, salt: 1, of: drop }),
      ...many(3, (i) =>
        actor(sea(i), 900, (time) => ({
          x: 375 + 40 * Math.sin(time * 2 + i * 2),
          y: between(1850, 1560 + 45 * i, out(part(time, 0, 0.5))) + 320 * into(part(time, 2.9, 3.4)),
        })),
      ),
    ],
  },
  'gift-castle': {
    ...full,
    seconds: 3.6,
    actors: [
      turningRays(375, 720, 0.3, 3.6),
      ...burst(180, 420, 1, { reach: 220 }),
      ...burst(570, 360, 1.5, { reach: 220, salt: 1 }),
      ...burst(375, 260, 2, { reach: 260, salt: 2 }),
      actor(picture(gifts.castle), 560, (time) => {
        // pop runs about a tenth beyond its goal, so the castle rises some 74 units above 760
        // before it settles. The squash then swings through one and a half waves that die out by
        // 1.3 s, and is 1 before and after them.
        const up = pop(part(time, 0.1, 0.9))
        return {
          x: 375,
          y: between(1500, 760, up),
          squash: 1 + 0.12 * Math.sin(part(time, 0.7, 1.3) * Math.PI * 3) * (1 - part(time, 0.7, 1.3)),
          alpha: 1 - part(time, 3.3, 3.6),
        }
      }),
      ...rain(full, 1, 3.6, 26),
    ],
  },
  'gift-rocket': {
    ...full,
    seconds: 3.4,
    actors: [
      ...twinkles(750, 1100, 3.4, 16),
      ...many(12, (i) =>
        actor(cloud, 240, (time) => {
          // The smoke begins with the flame at 0.9 s, before lift raises the rocket from 1.2 s on.
          // Even puffs go left and odd ones right, by less than 300 units.
          const age = part(time, 0.9 + i * 0.06, 2.3 + i * 0.06)
          return age && age < 1
            ? {
                x: 375 + (i % 2 ? 1 : -1) * 300 * out(age) * scatter(i),
                y: 1200 - 40 * scatter(i, 1),
                scale: 0.3 + out(age),
                alpha: 0.9 * (1 - age),
              }
            : undefined
        }),
      ),
      actor(picture([body(red, flame(60, 62, 26)), body(yellow, flame(60, 60, 14))]), 300, (time) => {
        if (time < 0.9) return undefined
        // Adding 222 to lift hangs the flame under the middle of the 420 high rocket, so both
        // leave together. The drawing has its tip at the top, hence the half turn.
        return { x: 375, y: lift(time) + 222, turn: 180, scale: 0.9 + 0.15 * Math.sin(time * 40), alpha: part(time, 0.9, 1.1) }
      }),
      actor(object('rocket'), 420, (time) => ({
        x: 375 + (time < 1.3 ? 6 * Math.sin(time * 50) * part(time, 0.5, 0.9) : 0),
        y: lift(time),
        scale: pop(part(time, 0, 0.4)),
      })),
    ],
  },
  'gift-moon': {
    ...full,
    seconds: 4,
    actors: [
      turningRays(375, 560, 0.2, 4),
      ...twinkles(750, 1200, 4, 18),
      ...many(10, (i) =>
        actor(picture([body(i % 2 ? red : pink, heart(60, 60, 46))]), 70, (time) => {
          // Hearts set off 0.2 s apart, and the way from below the stage up to 200 takes 1.8 s.
          const share = part(time, 0.9 + i * 0.2, 2.7 + i * 0.2)
          return share && share < 1
            ? {
                x: 80 + 590 * scatter(i) + 30 * Math.sin(time * 3 + i),
                y: between(1380, 200, share),
                scale: 0.6 + 0.5 * scatter(i, 1),
                alpha: 1 - into(share),
              }
            : undefined
        }),
      ),
      actor(picture(gifts.moon), 620, appear(375, 560, 0.2, 3.9)),
    ],
  },
}

/** Somebody crosses the screen, swaying by so much, and leaves a trail that falls. */
function crossing(name: CastName, size: number, trail: (i: number) => string, sway: number): Scene {
  // Shared by the traveller, which asks for the current time, and the trail, which asks for the
  // time of its birth.
  const path = (time: number) => ({ x: flight(time), y: 215 + sway * Math.sin(time * 5) })
  return {
    ...band,
    seconds: 2.8,
    actors: [
      ...many(22, (i) =>
        actor(trail(i), 40, (time) => {
          const born = 0.1 + i * 0.11
          const age = part(time, born, born + 1)
          if (!age || age === 1) return undefined
          // A fixed place, so the piece drops behind instead of travelling along. For i = 10, born
          // at 1.2 s, flight gives about 338: the piece appears near 228 and has drifted to 188 a
          // second later.
          const from = path(born)
          return { x: from.x - 110 - 40 * age, y: from.y + 90 * (scatter(i) - 0.3) + 130 * age ** 2, scale: 1 - into(age), turn: 160 * age }
        }),
      ),
      actor(object(name), size, (time) => ({ ...path(time), turn: 5 * Math.cos(time * 5) })),
    ],
  }
}

/** There and back in two seconds. */
function wave(time: number, late = 0) {
  // One cycle takes 2 s, so a scene that loops on it has to last 2 s or a multiple. A delay of 1
  // is half a cycle and flips the sign; framing passes the index of a part, which makes neighbours
  // sway in opposite directions.
  return Math.sin(Math.PI * (time - late))
}
/** A ribbon for the portrait and the name, with somebody who can't stand still at its end; it goes round. */
function arriving(entrance: Entrance): Scene {
  // The ribbon is written out without actor because that helper can't set a height, and film would
  // then take the picture as square.
  return {
    width: strip.width,
    height: strip.height,
    seconds: 2,
    actors: [
      {
        picture: svg(strip.width, strip.height, ribbon(entrance)),
        size: strip.width,
        height: strip.height,
        play: () => ({ x: strip.width / 2, y: strip.height / 2 }),
      },
      actor(object(entrance.beside), 76, (time) => ({ x: 488, y: 186 + 5 * wave(time, 0.5), turn: -8 + 6 * wave(time) })),
      actor(object(entrance.hero), 180, (time) => ({ x: 582, y: 146 + 8 * wave(time), turn: 5 * wave(time, 0.3) })),
    ],
  }
}
function flight(time: number) {
  // cruise(0.5) is 0.5, so at 1.4 s the traveller is at 375, the middle of the band. Both ends lie
  // far enough outside for the widest one, 290 units, to be out of sight. The 2.8 matches the
  // seconds of the scenes that use it.
  return between(-260, 1010, cruise(part(time, 0, 2.8)))
}
function rise(time: number) {
  // Overshoots to about 412 near 0.7 s and then settles at 520. The moon and its two halos all
  // read this, which keeps them on one centre.
  return between(1600, 520, pop(part(time, 0.2, 1.1)))
}
function lift(time: number) {
  // Stays at 900 until 1.2 s, is only at 725 halfway through, at 1.95 s, and ends at -500, above
  // the stage.
  return 900 - 1400 * into(part(time, 1.2, 2.7))
}
function sea(row: number) {
  const colour = [blue, '#4b8df0', '#3574d6'][row] ?? blue
  // Six waves of 20 units fill the 120 wide picture. Shown 900 wide on a 750 stage it has 75 units
  // to spare at each side, more than the 40 it sways.
  return picture([mark(colour, `M0 20${'q5-8 10 0t10 0'.repeat(6)}v100H0z`)])
}

/** Every animation by its file name. */
export const movies = async () => {
  const files: Record<string, Buffer> = {}
  // Each film is awaited before the next begins, so scenes are rendered one at a time; if one
  // fails, the whole call rejects.
  for (const [name, scene] of Object.entries(scenes)) files[`${name}.svga`] = await film(scene)
  return files
}
