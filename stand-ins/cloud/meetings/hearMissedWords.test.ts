/*
 * Builds a two-second Ogg file in memory and checks which words hearMissedWords adds from it to a
 * transcript. The reader that is handed in gives this file for whatever storage URL it is asked.
 * The two cases differ in the transcript they start from.
 */
import { Encoder } from "@evan/opus"
import { expect, it } from "vitest"
import type { MeetingFinish } from "#shared/service/meetingNotes.ts"
import { hearMissedWords } from "./hearMissedWords.ts"

/** Somebody hums for a second, and is silent for another. */
function aFile(): Buffer {
  const encoder = new Encoder({ channels: 1, sample_rate: 16_000, application: "voip" })
  const packets = Array.from({ length: 100 }, (_, packet) => {
    const hum = (index: number) => (packet < 50 ? 9000 * Math.sin(index / 20) : 0)
    const sound = Int16Array.from({ length: 320 }, (_, index) => hum(index))
    return Buffer.from(encoder.encode(sound))
  })
  const pages = [[Buffer.from("OpusHead")], [Buffer.from("OpusTags")], packets]
  return Buffer.concat(pages.map(toPage))
}

/**
 * Writes one length byte per packet, so a packet has to stay below 255 bytes: 255 itself would
 * tell the reader that the packet goes on.
 */
function toPage(packets: readonly Buffer[]): Buffer {
  const header = Buffer.alloc(27)
  header.write("OggS")
  header[26] = packets.length
  return Buffer.concat([header, Buffer.from(packets.map(({ length }) => length)), ...packets])
}

const file = { channel: "audio_in", storageUrl: "https://storage/a" }
/**
 * Has the speaker key of the sound and starts within ten seconds of it, so the heard sentence
 * counts as known.
 */
const known = { segmentIndex: 0, startTime: 0.1, speakerKey: "audio_in", text: "good morning" }

it.each([
  { when: "nothing was heard in the call", transcript: [], words: ["Good morning, can you"] },
  { when: "it was", transcript: [known], words: ["good morning"] }
])("writes down what is in the sound alone: $when", ({ transcript, words }) => {
  const finish = { transcript, recordingArtifacts: [file] } as unknown as MeetingFinish
  expect(hearMissedWords(finish, aFile).map(({ text }) => text)).toEqual(words)
})
