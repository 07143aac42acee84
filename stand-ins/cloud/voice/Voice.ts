/*
 * Turns queued words into sound frames of one fixed length. `say` queues them, `nextFrame` hums
 * the next word whenever too little sound is left for a frame, and `stop` drops both the queue and
 * the sound.
 */
import { SPEECH_SAMPLE_RATE } from "#shared/records/read-aloud/index.ts"
import { hum } from "../speech/hum.ts"
import { FRAME_MS, VOICE_SAMPLE_RATE } from "./RoomAgent.ts"

/**
 * Two bytes a sample: 2 * 48000 * 20 / 1000 = 1920 bytes.
 */
const frameBytes = (2 * VOICE_SAMPLE_RATE * FRAME_MS) / 1000
const samplesForOne = VOICE_SAMPLE_RATE / SPEECH_SAMPLE_RATE

/** Says words one after the other, and nothing in between. */
export class Voice {
  #words: string[] = []
  #sound = Buffer.alloc(0)

  say(words: readonly string[]): void {
    this.#words.push(...words)
  }

  /** In the middle of a word. */
  stop(): void {
    this.#words = []
    this.#sound = Buffer.alloc(0)
  }

  nextFrame(): Buffer {
    while (this.#sound.length < frameBytes) {
      const word = this.#words.shift()
      // Silence fills up the frame in which the last word ends.
      const next = word === undefined ? Buffer.alloc(frameBytes) : toRoomSound(hum(word))
      this.#sound = Buffer.concat([this.#sound, next])
    }
    const frame = this.#sound.subarray(0, frameBytes)
    this.#sound = this.#sound.subarray(frameBytes)
    return frame
  }
}

function toRoomSound(sound: Buffer): Buffer {
  const samples = Buffer.alloc(sound.length * samplesForOne)
  for (let index = 0; index < samples.length / 2; index++) {
    samples.writeInt16LE(sound.readInt16LE(2 * Math.floor(index / samplesForOne)), 2 * index)
  }
  return samples
}
