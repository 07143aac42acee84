import { SPEECH_SAMPLE_RATE } from "#shared/records/read-aloud/index.ts"

const SECONDS_PER_LETTER = 0.06
/** A soft voice, and what sounds with it. */
const PITCHES = [196, 220, 247, 262]

/** A tone as long as the word takes to say, with a short rest after it. */
export function hum(word: string): Buffer {
  const count = Math.round((word.length + 1) * SECONDS_PER_LETTER * SPEECH_SAMPLE_RATE)
  const pitch = PITCHES[word.length % PITCHES.length]!
  const sound = Buffer.alloc(2 * count)
  for (let index = 0; index < count; index++) {
    const angle = (2 * Math.PI * pitch * index) / SPEECH_SAMPLE_RATE
    const loudness = Math.sin((Math.PI * index) / count) ** 0.5
    const wave = Math.sin(angle) + 0.3 * Math.sin(2 * angle) + 0.1 * Math.sin(3 * angle)
    sound.writeInt16LE(Math.round(5000 * loudness * wave), 2 * index)
  }
  return sound
}
