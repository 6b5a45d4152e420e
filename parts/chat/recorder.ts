/*
 * Keeps the state of one recording for a component. `start` stores the function that finishes the
 * recording, and `end` resets the display, calls that function and forgets it. Disposing the scope
 * also ends the recording, and its file is dropped.
 */
import { onScopeDispose, shallowRef } from 'vue'

/** Formats seconds as 00:01:05. */
export const timeToStr = (seconds: number): string => (Number.isNaN(seconds)
  ? '--:--:--'
  : [seconds / 3600, (seconds % 3600) / 60, seconds % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':'))

/** The state of a recording and its duration. The encoder loads with the first one. */
export function useRecorder() {
  const seconds = shallowRef(0)
  const recording = shallowRef(false)
  let stop: (() => Promise<File>) | undefined
  let timer: ReturnType<typeof setInterval> | undefined

  async function end(): Promise<File | undefined> {
    clearInterval(timer)
    recording.value = false
    seconds.value = 0
    // Without a recording there is nothing to call, and the result is undefined.
    const file = await stop?.()
    stop = undefined
    return file
  }
  onScopeDispose(() => void end())

  return {
    seconds,
    recording,
    async start() {
      const { recordMp3 } = await import('./mp3')
      stop = await recordMp3()
      // Set only now, so loading the encoder and asking for the microphone don't count as
      // recording time.
      recording.value = true
      timer = setInterval(() => seconds.value++, 1000)
    },
    end,
  }
}
