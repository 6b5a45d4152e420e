/** Phones let an app be heard once the user has tapped. It rests until it plays: one that runs keeps the processor awake. */
let context: AudioContext | undefined
if (typeof AudioContext !== 'undefined') {
  addEventListener('click', () => {
    context = new AudioContext()
    void context.suspend()
  }, { once: true })
}

/** When the last note is over, by the context's own clock. */
let lastEnd = 0

/** Short notes, one after the other. A phone that rests has its own sounds for notices. */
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
