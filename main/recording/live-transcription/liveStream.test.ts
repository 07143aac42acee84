/*
 * Runs `startLiveStream` against a local transcription service and checks what a caller sees: the
 * order of states, the transcript and how a meeting ends. Each test gets a fresh service and a
 * folder for diagnostics, while `states` and the two mocks are shared and emptied in between.
 * Tests about long silences replace the timers, and the one about loudness feeds many frames at
 * once instead of waiting. The last tests check failure texts, the choice of address and the
 * counting of voices without a stream.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { MeetingDiagnostics } from "../diagnostics/index.ts"
import { aTranscriptionService, someWords } from "./fixtures/aTranscriptionService.ts"
import { describeLiveStreamFailure, getFailureCode } from "./liveStreamFailure.ts"
import { resolveWendleWsURL } from "./resolveWendleWsURL.ts"
import { hasSeveralVoices } from "./SegmentBuilder.ts"
import { startLiveStream, type LiveStream } from "./startLiveStream.ts"

const meetingId = "0b7f8d2e-51f4-4c0a-9d8e-3b1f6f1f2a10"
let folder = ""
let service: Awaited<ReturnType<typeof aTranscriptionService>>
let stream: LiveStream
let states: string[] = []
const onRateLimitReached = vi.fn<() => void>()
const onTranscriptDelta = vi.fn<(delta: unknown, from: number) => void>()

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), "live-"))
  service = await aTranscriptionService()
  states = []
})
afterEach(() => {
  // Comes first, so that the cleanup below doesn't run on a clock that stands still.
  vi.useRealTimers()
  // The mocks live as long as the module; without this, calls from earlier tests would count in
  // `toHaveBeenCalledOnce` and in the list of indices.
  vi.clearAllMocks()
  stream.stop()
  service.close()
  rmSync(folder, { recursive: true, maxRetries: 5 })
})

function start(): void {
  stream = startLiveStream({
    meetingId,
    recordingSessionId: meetingId,
    transcriptStartedAtMs: Date.now(),
    diagnostics: new MeetingDiagnostics({ folder, app: { version: "1", isPackaged: false } }),
    resolveURL: async () => service.url,
    buildHandshake: async () => ({ headers: {} }),
    onStateChange: ({ status }) => void states.push(status),
    onTranscriptDelta,
    onRateLimitReached
  })
}

/**
 * Compares the whole history and not just the last state, so a state too many fails as well. Five
 * seconds leave room for the delay before a reconnection.
 */
const untilState = (...expected: string[]) =>
  vi.waitFor(() => expect(states).toEqual(expected), 5000)
const untilTranscript = (...texts: string[]) =>
  vi.waitFor(() => expect(stream.getTranscript().map(({ text }) => text)).toEqual(texts))

it("writes down both sides, with corrections, and goes on after an outage", async () => {
  start()
  await untilState("connected")
  service.say(someWords({}))
  service.say(someWords({ text: "everybody" }))
  service.say(someWords({ channel: "audio_in", utteranceId: "mine", text: "Hi" }))
  await untilTranscript("Good morning everybody", "Hi")
  // A correction replaces the text of its utterance, where the plain delta before it was joined on
  // with a blank.
  service.say(someWords({ text: "Good evening, everybody.", speakerId: 2, isCorrection: true }))
  await untilTranscript("Good evening, everybody.", "Hi")
  // The first two deltas and the correction belong to segment 0, the microphone's "Hi" to segment
  // 1.
  expect(onTranscriptDelta.mock.calls.map(([, from]) => from)).toEqual([0, 0, 1, 0])
  expect(stream.getTranscript()[0]).toMatchObject({ segmentIndex: 0, speakerKey: "speaker_2" })

  service.lines[0]!.terminate()
  await untilState("connected", "reconnecting")
  // Sent during the outage and dropped: chunk 7 is missing from what the service has heard, and
  // only chunk 8 arrives.
  stream.sendAudio("audio_in", new Uint8Array(4), 7, 0)
  await untilState("connected", "reconnecting", "connected")
  stream.sendAudio("audio_in", new Uint8Array([1, 0]), 8, 0)
  service.say(someWords({ utteranceId: "later", text: "Again" }))
  await untilTranscript("Good evening, everybody.", "Hi", "Again")
  // One start for each connection, then the single chunk.
  expect(service.heard.map(({ type }) => type)).toEqual([
    "meeting.start",
    "meeting.start",
    "audio.chunk"
  ])
  expect(service.heard.at(-1)).toMatchObject({ data: "AQA=", sequenceNumber: 8 })

  // Not awaited yet, because it resolves only after the service has answered below.
  const ending = stream.end()
  await vi.waitFor(() => expect(service.heard.at(-1)?.type).toBe("meeting.end"))
  service.say(someWords({ utteranceId: "bye", text: "Bye" }))
  service.say({ type: "meeting.done", status: "success", segmentSummary: { tail_gap_seconds: 1 } })
  // The empty objects merely count: "Bye", said after `meeting.end`, must still come in as the
  // fourth segment.
  expect(await ending).toMatchObject({
    reason: "meeting_done",
    isRateLimited: false,
    transcript: [{}, {}, {}, { text: "Bye" }],
    diagnostics: { segmentSummary: { tail_gap_seconds: 1 } }
  })
})

it.each([
  { when: "says no word at the end", say: null, reason: "client_idle_timeout" },
  { when: "talks nonsense at the end", say: "?", reason: "live_stream_down" }
])("keeps what it has when the service $when", async ({ say, reason }) => {
  start()
  await untilState("connected")
  service.say(someWords({}))
  await untilTranscript("Good morning")
  // Only now, with the connection up, so that the idle timer which `end` starts is a fake one.
  // Advancing by 20 seconds then reaches its limit exactly.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  const ending = stream.end()
  if (say) service.say(say)
  else await vi.advanceTimersByTimeAsync(20_000)
  expect(await ending).toMatchObject({ reason, transcript: [{ text: "Good morning" }] })
})

it("leaves a service alone that has had enough, and says so", async () => {
  start()
  await untilState("connected")
  service.say({ type: "error", code: "rate_limit_reached", message: "Too much" })
  // "unavailable" follows at once and not after the usual 15 seconds, since a refused stream won't
  // try again for five minutes.
  await untilState("connected", "reconnecting", "unavailable")
  expect(onRateLimitReached).toHaveBeenCalledOnce()
  expect(await stream.end()).toMatchObject({ isRateLimited: true, reason: "live_stream_down" })
})

it("gives up a line that has fallen silent, once it has pinged", async () => {
  // `performance` is replaced too, because `isHearing` compares its clock with the last sign of
  // life.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] })
  start()
  await vi.waitFor(() => expect(stream.getState().status).toBe("connected"))
  await vi.advanceTimersByTimeAsync(59_000)
  expect([stream.getState().status, stream.isHearing()]).toEqual(["connected", true])
  // 61 seconds without a word pass the limit of 60, yet the line itself stays up, as the service
  // hasn't pinged so far.
  await vi.advanceTimersByTimeAsync(2000)
  expect([stream.getState().status, stream.isHearing()]).toEqual(["connected", false])
  service.say({ type: "ping" })
  await vi.waitFor(() => expect(stream.isHearing()).toBe(true))
  await vi.advanceTimersByTimeAsync(45_000)
  expect(states).toContain("reconnecting")
})

it("says that nothing is written down of what people say, over one line after the other", async () => {
  start()
  await untilState("connected")
  const hear = (seconds: number, ...rms: readonly number[]) => {
    // Ten frames stand for a second, and the given levels repeat in turn.
    for (let frame = 0; frame < 10 * seconds; frame++) {
      stream.sendAudio("audio_in", new Uint8Array(2), frame, rms[frame % rms.length]!)
    }
  }
  // A room where somebody types, then one with a fan.
  hear(600, 0.001, 0.002, 0.001, 0.002, 0.001, 0.002, 0.1)
  // The typing before adds one loud frame in seven, and the six quiet ones take back 6 × 0.2 = 1.2
  // frames, so nothing builds up. The fan counts as speech only until the room level, rising 2% a
  // frame, has caught up after some 12 seconds, well below the 30 needed.
  hear(600, 0.02, 0.03)
  expect([states, stream.isHearing()]).toEqual([["connected"], true])

  // Of three frames two are speech and one takes back 0.2, so 40 seconds add about 24. Neither
  // stretch reaches 30 alone; both together do, which shows that the count survives a
  // reconnection.
  hear(40, 0.001, 0.05, 0.08)
  service.lines[0]!.terminate()
  await vi.waitFor(() => expect(service.lines).toHaveLength(2), 5000)
  await untilState("connected", "reconnecting", "connected")
  hear(40, 0.001, 0.05, 0.08)
  expect([states.at(-1), stream.isHearing()]).toEqual(["unavailable", false])
  service.say(someWords({}))
  await vi.waitFor(() => expect(states.at(-1)).toBe("connected"))
  expect(stream.isHearing()).toBe(true)
})

it.each([
  {
    failure: { kind: "closed", closeCode: 4321, reason: "too late" } as const,
    text: "WebSocket closed (4321): Application-Specific Error - too late",
    code: 4321
  },
  {
    failure: { kind: "closed", closeCode: 3001, reason: "" } as const,
    text: "WebSocket closed (3001): Registered Extension Code",
    code: 3001
  },
  {
    failure: { kind: "closed", closeCode: 2000, reason: "" } as const,
    text: "WebSocket closed (2000): Unknown",
    code: 2000
  },
  {
    failure: { kind: "handshake_rejected" } as const,
    text: "Meeting WS handshake rejected: HTTP unknown",
    code: undefined
  }
])("says why a line has ended: $text", ({ failure, text, code }) => {
  // The service's own code is null here because neither function reads it.
  const whole = { ...failure, wendleWsCode: null }
  expect([describeLiveStreamFailure(whole), getFailureCode(whole)]).toEqual([text, code])
})

it.each([
  { when: "the build names one", build: "wss://build", env: {}, url: "wss://build" },
  { when: "there is none", build: null, env: {}, url: null },
  {
    when: "the deployment names one with a path",
    build: null,
    env: { RTT_WS_URL: "wss://rtt.example:8443/socket" },
    url: "wss://rtt.example:8443"
  },
  {
    when: "it would send what people say in the clear",
    build: null,
    env: { RTT_WS_URL: "ws://rtt.example" },
    url: "The deployment's RTT_WS_URL must use wss:, not ws:"
  }
])("finds the socket where $when", async ({ build, env, url }) => {
  const found = resolveWendleWsURL({ getBuildURL: () => build, readClientEnv: async () => env })
  // A rejection becomes its message, so the `url` column can hold an address, null or an error
  // text.
  expect(await found.catch(({ message }: Error) => message)).toBe(url)
})

it("tells one voice with a long breath from two", () => {
  // 19.9 seconds fall short of the 20 that make a voice, and speech without a speaker isn't
  // counted. Below, 10 + 10 reach 20 exactly, which is enough.
  expect(hasSeveralVoices([voice(0, 300), voice(1, 19.9), voice(undefined, 90)])).toBe(false)
  expect(hasSeveralVoices([voice(0, 300), voice(1, 10), voice(1, 10)])).toBe(true)
})

/**
 * May stand below its uses, because the test bodies run only after the module has been evaluated.
 */
const voice = (speakerId: number | undefined, end: number) => ({ speakerId, start: 0, end })
