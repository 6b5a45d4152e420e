/** Phones let an app be heard once the user has tapped. */
let context: AudioContext | undefined
if (typeof AudioContext !== 'undefined') addEventListener('click', () => (context = new AudioContext()), { once: true })

/** Short notes, one after the other. A phone that rests has its own sounds for notices. */
function play(...frequencies: number[]): void {
  if (!context || document.hidden) return
  void context.resume()
  frequencies.forEach((frequency, at) => {
    const start = context!.currentTime + at * 0.1
    const [note, volume] = [context!.createOscillator(), context!.createGain()]
    note.frequency.value = frequency
    volume.gain.setValueAtTime(0.15, start)
    volume.gain.exponentialRampToValueAtTime(0.001, start + 0.2)
    note.connect(volume).connect(context!.destination)
    note.start(start)
    note.stop(start + 0.2)
  })
}

export const playSent = (): void => play(880)
export const playReceived = (): void => play(660, 990)
