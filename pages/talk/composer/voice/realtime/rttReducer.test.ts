/*
 * Checks how service messages fold into one transcript, and how raw socket data becomes text
 * before that. The reducer is pure, so each case is a list of messages and the state expected
 * after the last.
 */
import { expect, it } from "vitest"
import type { VoiceInputServiceMessage } from "#shared/service/voiceInput.ts"
import { convertWSMessageEventToText } from "./convertWSMessageEventToText.ts"
import { rttReducer, type RealtimeTranscription } from "./rttReducer.ts"

const nothing: RealtimeTranscription = { transcript: "", isReady: false }
const delta = (text: string) => ({ type: "transcription.text.delta", text }) as const

// The second and third case have no "session.created" and still end up ready: text alone proves
// that the service listens. In the third, the final text replaces the pieces instead of being
// added to them.
it.each<{
  readonly messages: readonly VoiceInputServiceMessage[]
  readonly data: RealtimeTranscription
  readonly done: boolean
}>([
  {
    messages: [{ type: "session.created" }],
    data: { transcript: "", isReady: true },
    done: false
  },
  {
    messages: [delta("good"), delta(" mourning")],
    data: { transcript: "good mourning", isReady: true },
    done: false
  },
  {
    messages: [delta("good"), { type: "transcription.done", text: "Good morning." }],
    data: { transcript: "Good morning.", isReady: true },
    done: true
  }
])("has heard $data.transcript", ({ messages, data, done }) => {
  let step = { data: nothing, done: false }
  // Only `data` is carried on; `done` is that of the last message.
  for (const message of messages) step = rttReducer(step.data, message)
  expect(step).toEqual({ data, done })
})

it("fails with the service's words", () => {
  const message = { type: "error", error: { message: "Too loud" } } as const
  expect(() => rttReducer(nothing, message)).toThrow("Too loud")
})

it("reads messages that come as text or as its bytes", () => {
  // The "ü" takes two bytes in UTF-8, so these six letters are seven bytes, and a decoder that
  // went byte by byte would show.
  const bytes = new TextEncoder().encode("grüezi")
  expect(
    [bytes, bytes.buffer, "grüezi"].map((data) => convertWSMessageEventToText({ data }))
  ).toEqual(Array(3).fill("grüezi"))
  const blob = { data: new Blob() }
  expect(() => convertWSMessageEventToText(blob)).toThrow("Blob format is not supported")
  expect(() => convertWSMessageEventToText({ data: 7 })).toThrow("WebSocket : number")
})
