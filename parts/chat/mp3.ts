/*
 * Records with the browser's own recorder and converts to MP3 only after the stop. The collected
 * chunks are decoded to samples, turned into 16-bit integers and encoded frame by frame.
 */
import { Mp3Encoder } from '@breezystack/lamejs'

/** The number of samples per encoder call. */
const frame = 1152

/**
 * Decoded samples can slightly exceed -1 to 1 and would wrap around as integers, so they are
 * clamped first: 1.2 becomes 32767.
 */
const asIntegers = (samples: Float32Array) => Int16Array.from(samples, (sample) => Math.max(-1, Math.min(1, sample)) * 0x7fff)

/** Records from the microphone. Call the returned function to stop and get the MP3 file. */
export async function recordMp3(): Promise<() => Promise<File>> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  const chunks: Blob[] = []
  const recorder = new MediaRecorder(stream)
  recorder.addEventListener('dataavailable', ({ data }) => chunks.push(data))
  recorder.start()

  return async () => {
    // The listener must exist before `stop()`. The last chunk arrives before this event, so
    // `chunks` is complete after the wait.
    const stopped = new Promise((resolve) => recorder.addEventListener('stop', resolve, { once: true }))
    recorder.stop()
    await stopped
    for (const track of stream.getTracks()) track.stop()
    const context = new AudioContext()
    const sound = await context.decodeAudioData(await new Blob(chunks).arrayBuffer()).finally(() => context.close())
    return new File([encode(asIntegers(sound.getChannelData(0)), sound.sampleRate)], `${Date.now()}.mp3`, { type: 'audio/mpeg' })
  }
}

function encode(samples: Int16Array, sampleRate: number): Blob {
  const encoder = new Mp3Encoder(1, sampleRate, 64)
  const parts: Uint8Array<ArrayBuffer>[] = []
  for (let at = 0; at < samples.length; at += frame) parts.push(new Uint8Array(encoder.encodeBuffer(samples.subarray(at, at + frame))))
  // The encoder holds back samples between calls, so the end would be missing without this.
  parts.push(new Uint8Array(encoder.flush()))
  return new Blob(parts)
}
