import { PLAYBACK_PROCESSOR, type PlaybackOrder } from "#shared/records/read-aloud/index.ts"
import { SpeechPlayback } from "./SpeechPlayback.ts"

/** In samples of the output: often enough for whoever shows how far it is. */
const REPORT_EVERY = 1024

/** Plays what the page hands over, and tells it how far the input has been played, in seconds. */
class PlaybackProcessor extends AudioWorkletProcessor {
  readonly #playback = new SpeechPlayback()
  #sinceReport = 0

  constructor() {
    super()
    this.port.addEventListener("message", ({ data }: MessageEvent<PlaybackOrder>) => {
      if ("speed" in data) this.#playback.speed = data.speed
      else this.#playback.add(data.samples)
    })
    this.port.start()
  }

  process(_inputs: unknown, [output]: readonly (readonly Float32Array[])[]): boolean {
    const channel = output?.[0]
    if (!channel) return true
    this.#playback.read(channel)
    this.#sinceReport += channel.length
    if (this.#sinceReport >= REPORT_EVERY) {
      this.#sinceReport = 0
      this.port.postMessage(this.#playback.played / sampleRate, [])
    }
    return true
  }
}

registerProcessor(PLAYBACK_PROCESSOR, PlaybackProcessor)
