import { toast } from '@/components/kit/toast'

/** Runs at most once per `pause` milliseconds; a call within them is dropped. */
export function throttle<A extends unknown[], R>(run: (...args: A) => R, pause: number, refused?: () => void) {
  let free = -Infinity
  return (...args: A): R | undefined => {
    const now = performance.now()
    if (now < free) return void refused?.()
    free = now + pause
    return run(...args)
  }
}

/** The same, and the player hears why nothing happened. */
export const throttleWithToast = <A extends unknown[], R>(run: (...args: A) => R, pause: number) =>
  throttle(run, pause, () => toast('点得太快了，请稍后再试'))
