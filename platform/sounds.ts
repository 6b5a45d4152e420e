/** The audio output, created at the first tap as browsers require. Suspended while silent to save power. */
let context: AudioContext | undefined
if (typeof AudioContext !== 'undefined') {
  addEventListener('click', () => {
    context = new AudioContext()
    void context.suspend()
  }, { once: true })
}

/** The end of the last note on the context's clock. */
let lastEnd = 0

/** Plays short notes in sequence. Skipped in the background: notifications have their own sound. */
function play(...frequencies: number[]): void {
  if (!context || document.hidden) return
  const { currentTime, destination } = context
  void context.resume()
  frequencies.forEach((frequency, at) => {
    const start = currentTime + at * 0.1
    const [note, volume] = [context!.createOscillator(), context!.createGain()]
    note.frequency.value = frequency
    volume.gain.setValueAtTime(0.15, start)
    volume.gain.exponentialRampToValueAtTime(0.001, start + 0.2)
    note.connect(volume).connect(destination)
    note.start(start)
    note.stop(start + 0.2)
    lastEnd = Math.max(lastEnd, start + 0.2)
    note.onended = () => void (context!.currentTime >= lastEnd && context!.suspend())
  })
}

export const playSent = (): void => play(880)
export const playReceived = (): void => play(660, 990)
