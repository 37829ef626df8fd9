import { throttle } from '@/utils/throttle'

/**
 * Guards the taps of one component against double taps: whatever it runs, it runs at most once per 500 ms.
 * `const noMultipleClicks = useGuard()`, then `@click="noMultipleClicks(join, room)"`.
 */
export function useGuard(pause = 500) {
  const guarded = throttle((run: () => unknown) => run(), pause)
  return <A extends unknown[], R>(handler: (...args: A) => R, ...args: A) => guarded(() => handler(...args)) as R | undefined
}
