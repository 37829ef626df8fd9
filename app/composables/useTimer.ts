import { onScopeDispose } from 'vue'

/** Does one thing later, unless its component has gone by then. Started again, it forgets what was waiting. */
export function useTimer() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  function start(run: () => unknown, time: number) {
    stop()
    timer = setTimeout(run, time)
  }
  onScopeDispose(stop)
  return { start, stop }
}
