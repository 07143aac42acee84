import { FRAME_SAMPLES, SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"

/** Of the browser: the types of the DOM don't have it. */
interface AudioData {
  readonly numberOfFrames: number
  readonly numberOfChannels: number
  readonly sampleRate: number
  readonly copyTo: (
    target: Float32Array,
    options: { readonly planeIndex: number; readonly format: "f32-planar" }
  ) => void
  readonly close: () => void
}
declare const MediaStreamTrackProcessor: new (options: { readonly track: MediaStreamTrack }) => {
  readonly readable: ReadableStream<AudioData>
}

/** Gives the sound of a track in pieces, as recordings have it. Returns how to end it. */
export function readPcm(track: MediaStreamTrack, onPiece: (pcm: Uint8Array) => void): () => void {
  const reader = new MediaStreamTrackProcessor({ track }).readable.getReader()
  const writer = new PcmWriter(onPiece)
  const read = async (): Promise<void> => {
    for (;;) {
      const { done, value } = await reader.read()
      if (done) return
      writer.add(toOneEar(value), value.sampleRate)
      value.close()
    }
  }
  read().catch((error: unknown) => console.warn("The sound of a track ended", error))
  return () => void reader.cancel().catch(() => {})
}

function toOneEar(data: AudioData): Float32Array {
  const mixed = new Float32Array(data.numberOfFrames)
  const channel = new Float32Array(data.numberOfFrames)
  for (let planeIndex = 0; planeIndex < data.numberOfChannels; planeIndex++) {
    data.copyTo(channel, { planeIndex, format: "f32-planar" })
    for (let index = 0; index < mixed.length; index++) {
      mixed[index]! += channel[index]! / data.numberOfChannels
    }
  }
  return mixed
}

/** Brings samples to the recording's rate: each is the mean of those that fall into its time. */
export class PcmWriter {
  readonly #onPiece: (pcm: Uint8Array) => void
  #piece = new Int16Array(FRAME_SAMPLES)
  #written = 0
  #sum = 0
  #count = 0
  /** How far the next sample has come, from 0 to 1. */
  #phase = 0

  constructor(onPiece: (pcm: Uint8Array) => void) {
    this.#onPiece = onPiece
  }

  add(samples: Float32Array, sampleRate: number): void {
    const step = SAMPLE_RATE / sampleRate
    for (const sample of samples) {
      this.#sum += sample
      this.#count += 1
      this.#phase += step
      while (this.#phase >= 1) {
        this.#phase -= 1
        this.#write(this.#count > 0 ? this.#sum / this.#count : sample)
        this.#sum = 0
        this.#count = 0
      }
    }
  }

  #write(sample: number): void {
    const limited = Math.max(-1, Math.min(1, sample))
    this.#piece[this.#written] = Math.round(limited * 0x7fff)
    this.#written += 1
    if (this.#written < FRAME_SAMPLES) return
    this.#onPiece(new Uint8Array(this.#piece.buffer))
    this.#piece = new Int16Array(FRAME_SAMPLES)
    this.#written = 0
  }
}
