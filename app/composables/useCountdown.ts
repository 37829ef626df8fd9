import { onScopeDispose, shallowRef } from 'vue'

/** Seconds that run down to 0, even while the phone sleeps. It ends with whoever uses it. */
export function useCountdown() {
  const countDownTime = shallowRef(0)
  let countDownTimer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(countDownTimer)
    countDownTime.value = 0
  }
  function start(seconds: number) {
    stop()
    const end = Date.now() + seconds * 1000
    countDownTime.value = seconds
    countDownTimer = setInterval(() => {
      countDownTime.value = Math.max(0, Math.round((end - Date.now()) / 1000))
      if (!countDownTime.value) stop()
    }, 1000)
  }
  onScopeDispose(stop)
  return { countDownTime, start, stop }
}
