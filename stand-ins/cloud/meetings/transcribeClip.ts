import { Decoder } from "@evan/opus"
import { FRAME_DURATION_MS, SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"
import { Listener, type Sentences } from "./Listener.ts"
import { readWebmPackets } from "./readWebmPackets.ts"

/** What people dictate. */
const dictated: Sentences = {
  audio_in: [
    "I will be at the harbour market on Friday morning.",
    "Please bring the new labels for the washed-rind cheeses.",
    "We can talk about the printer then.",
    "Thank you, and see you soon."
  ],
  audio_out: [""]
}

const FRAME_BYTES = (2 * SAMPLE_RATE * FRAME_DURATION_MS) / 1000

/** Words for as long as somebody speaks in it. Null when it is no sound that anybody here can read. */
export function transcribeClip(clip: Uint8Array): string | null {
  const packets = readWebmPackets(Buffer.from(clip))
  if (packets.length === 0) return null
  const decoder = new Decoder({ channels: 1, sample_rate: SAMPLE_RATE })
  const sound = Buffer.concat(packets.map((packet) => decoder.decode(packet)))
  const heard: string[] = []
  const listener = new Listener(({ text, isCorrection }) => {
    if (isCorrection) heard.push(text)
  }, dictated)
  for (let frame = 0; frame * FRAME_BYTES < sound.length; frame++) {
    const start = frame * FRAME_BYTES
    listener.hear("audio_in", sound.subarray(start, start + FRAME_BYTES), frame)
  }
  listener.finish()
  return heard.join(" ")
}
