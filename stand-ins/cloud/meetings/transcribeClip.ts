import { hearRecording } from "./hearRecording.ts"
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

/** Words for as long as somebody speaks in it. Null when it is no sound that anybody here can read. */
export function transcribeClip(clip: Uint8Array): string | null {
  const packets = readWebmPackets(Buffer.from(clip))
  if (packets.length === 0) return null
  const heard: string[] = []
  const listener = new Listener(({ text, isCorrection }) => {
    if (isCorrection) heard.push(text)
  }, dictated)
  hearRecording(listener, "audio_in", packets)
  return heard.join(" ")
}
