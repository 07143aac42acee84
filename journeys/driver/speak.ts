/*
 * Has espeak-ng say the words and brings its WAV output to SAMPLE_RATE, as 16-bit little-endian
 * samples without a header.
 */
import { execFileSync } from "node:child_process"
import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"

const WAV_HEADER_BYTES = 44

/** Somebody says it: sound as recordings have it. */
export function speak(voice: string, words: string): Buffer {
  const wav = execFileSync("espeak-ng", ["-v", voice, "--stdout", words])
  const spokenRate = wav.readUInt32LE(24)
  const count = Math.floor((wav.length - WAV_HEADER_BYTES) / 2)
  const length = Math.floor((count * SAMPLE_RATE) / spokenRate)
  const sound = Buffer.alloc(length * 2)
  for (let index = 0; index < length; index++) {
    // Takes the sample at or before the wanted moment. Were the rates 22050 and 16000, index 3
    // would read place 4.
    const place = Math.floor((index * spokenRate) / SAMPLE_RATE)
    sound.writeInt16LE(wav.readInt16LE(WAV_HEADER_BYTES + place * 2), index * 2)
  }
  return sound
}
