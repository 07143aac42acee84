/*
 * Decodes the packets of one recording in order, joins the sound and feeds it to a listener frame
 * by frame, then tells it that nothing more comes.
 */
import { Decoder } from "@evan/opus"
import { SAMPLE_RATE, type DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import { FRAME_BYTES, type Listener } from "./Listener.ts"

/** Plays the packets of a file to somebody who has heard nothing else. */
export function hearRecording(
  listener: Listener,
  channel: DesktopAudioChannel,
  packets: readonly Buffer[]
): void {
  // One decoder serves the whole file, because Opus decoding builds on the packets before.
  const decoder = new Decoder({ channels: 1, sample_rate: SAMPLE_RATE })
  const sound = Buffer.concat(packets.map((packet) => decoder.decode(packet)))
  // The last frame may be shorter than FRAME_BYTES. Without sound no frame is heard, yet finish is
  // still called.
  for (let frame = 0; frame * FRAME_BYTES < sound.length; frame++) {
    const start = frame * FRAME_BYTES
    listener.hear(channel, sound.subarray(start, start + FRAME_BYTES), frame)
  }
  listener.finish()
}
