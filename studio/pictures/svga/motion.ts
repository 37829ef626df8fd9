/** How far `time` has come on the way from `start` to `end`, between 0 and 1. */
export const part = (time: number, start: number, end: number) => Math.min(1, Math.max(0, (time - start) / (end - start)))

export const between = (from: number, to: number, share: number) => from + (to - from) * share

/** Fast, then settling. */
export const out = (share: number) => 1 - (1 - share) ** 3

/** Slow, then fast. */
export const into = (share: number) => share ** 3

/** Slow at both ends. */
export const swing = (share: number) => (1 - Math.cos(Math.PI * share)) / 2

/** Out beyond the goal and back, as badges and cards do in the app. */
export const pop = (share: number) => 1 + 2.7 * (share - 1) ** 3 + 1.7 * (share - 1) ** 2

/** There for a while: fades in from `start` and is gone at `end`. */
export const shown = (time: number, start: number, end: number, fade = 0.25) =>
  Math.min(part(time, start, start + fade), 1 - part(time, end - fade, end))

/** Hurries in, takes its time in the middle, and hurries out. */
export const cruise = (share: number) => 0.5 + 0.4 * (share - 0.5) + 2.4 * (share - 0.5) ** 3
