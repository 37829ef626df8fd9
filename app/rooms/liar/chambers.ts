import { type FunctionalComponent, h } from 'vue'
import { CHANCES } from '../../../protocol/games/liar'

/** The four chances of a player as a small round sign: those that were taken are dark. */
const drum =
  (taken: number): FunctionalComponent =>
  () =>
    h(
      'svg',
      { viewBox: '0 0 24 24', width: '1em', height: '1em' },
      Array.from({ length: CHANCES }, (_, at) =>
        h('circle', {
          cx: at % 3 ? 18 : 6,
          cy: at < 2 ? 6 : 18,
          r: 4.6,
          fill: at < taken ? 'var(--state-new)' : 'none',
          stroke: at < taken ? 'var(--state-new)' : 'var(--ink)',
          'stroke-width': 2.2,
        }),
      ),
    )

/** By the number of chances that were taken. */
export const chambers = Array.from({ length: CHANCES + 1 }, (_, taken) => drum(taken))
