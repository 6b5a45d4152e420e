import { onScopeDispose, shallowRef } from 'vue'

/** The remaining seconds. Calculated from the clock, because timers pause in the background. */
export function useCountdown() {
  const seconds = shallowRef(0)
  let timer: ReturnType<typeof setInterval> | undefined

  function start(length: number) {
    const end = Date.now() + length * 1000
    const tick = () => {
      seconds.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (!seconds.value) clearInterval(timer)
    }
    clearInterval(timer)
    timer = setInterval(tick, 1000)
    tick()
  }
  onScopeDispose(() => clearInterval(timer))

  return { seconds, start }
}
