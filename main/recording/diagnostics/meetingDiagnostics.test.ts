/*
 * Records meetings through MeetingDiagnostics into real files: one instance notes what happens,
 * `settle` waits until it is on disk, and a second instance over the same folder reads it back, as
 * a later run of the app would. The tests share one meeting id and start time, but each gets a new
 * `folder`. The last one needs no files and looks at how odd values become plain ones.
 */
import { mkdirSync, mkdtempSync, readdirSync, rmSync, utimesSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { MeetingDiagnostics } from "./MeetingDiagnostics.ts"
import { sanitizeDiagnosticValue } from "./sanitizeDiagnosticValue.ts"

const meetingId = "0b7f8d2e-51f4-4c0a-9d8e-3b1f6f1f2a10"
const startedAtMs = Date.parse("2027-03-04T09:00:00Z")
let folder = ""

// Only the parent is made here, so the first recording has to create `meetings` itself. The parent
// also gives a test room for a file just outside the folder.
beforeEach(() => void (folder = join(mkdtempSync(join(tmpdir(), "diagnostics-")), "meetings")))
afterEach(() => {
  // Done here and not in the test that fakes the timers, so that a failed expectation there can't
  // leave the next test with fake ones.
  vi.useRealTimers()
  rmSync(join(folder, ".."), { recursive: true })
})

const open = () => new MeetingDiagnostics({ folder, app: { version: "1.0.0", isPackaged: true } })

function start() {
  const diagnostics = open()
  diagnostics.startMeetingDiagnostics({ meetingId, recordingSessionId: "session", startedAtMs })
  return diagnostics
}

it("tells the next run how a recording went", async () => {
  const diagnostics = start()
  const attempt = { meetingId, wsAttemptId: "first", atMs: startedAtMs + 1000 }
  diagnostics.recordMeetingWSConnecting(attempt)
  diagnostics.recordMeetingWSMessageSent({
    ...attempt,
    sentAtMs: attempt.atMs,
    message: { type: "meeting.end" }
  })
  // Plain objects inherit `toString`, so a lookup of known types that also finds inherited names
  // would take it for one. It has to count as `other`.
  diagnostics.recordMeetingWSMessageReceived({ ...attempt, type: "toString" })
  diagnostics.recordMeetingWSError({ ...attempt, error: "cut", isUnexpectedClose: true })
  // The error came first and its reason stays: this orderly close neither replaces `cut` nor adds
  // to the one unexpected close.
  diagnostics.recordMeetingWSClosed({ ...attempt, reason: "closed", isUnexpectedClose: false })
  const chunk = { meetingId, channel: "audio_in", byteLength: 640, dropReason: null } as const
  // The chunks are 20 ms apart. Those without volume, at 20 and 40 ms, make one section of 40 - 20
  // = 20 ms, which the normal one at 60 ms ends. The one of low volume at 80 ms opens a section of
  // its own kind and isn't counted as silent.
  for (const [index, category] of [null, "no_volume", "no_volume", null, "low_volume"].entries()) {
    diagnostics.recordAudioChunkCaptured({
      ...chunk,
      category: category as "no_volume" | null,
      capturedAtMs: startedAtMs + index * 20,
      sequenceNumber: index
    })
  }
  diagnostics.finishMeetingDiagnostics({
    meetingId,
    finalStatus: "success",
    endedAtMs: startedAtMs + 5000,
    durationSeconds: 5
  })
  await diagnostics.settle()

  const read = await open().getMeetingDiagnostics(meetingId)
  expect(read).toMatchObject({
    summary: { finalStatus: "success", durationSeconds: 5, unexpectedWsCloseCount: 1 },
    webSocketAttempts: [
      { errorCount: 1, closeReason: "cut", other: 1, sentMessages: 1, lastSentType: "meeting.end" }
    ],
    audio: {
      audio_in: {
        capturedChunks: 5,
        silentChunks: 2,
        noVolumeSectionCount: 1,
        noVolumeSectionTotalMs: 20,
        lowVolumeSectionCount: 1,
        maxCaptureGapMs: 20,
        nextSequenceNumber: 5
      }
    }
  })
  expect(read?.timeline.map(({ name, elapsedMs }) => [name, elapsedMs])).toEqual([
    ["recording.started", 0],
    ["ws.error", 1000],
    ["ws.closed", 1000],
    ["recording.finished", 5000]
  ])
})

it("writes small changes together, and the latest last", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  const diagnostics = start()
  // Puts the start on disk first, so that the read below finds a file in which the state is still
  // null.
  await diagnostics.settle()
  for (const state of ["recording", "paused", "recording"]) {
    diagnostics.recordMeetingStateChange({ meetingId, state })
  }
  expect(vi.getTimerCount()).toBe(1)
  expect(await open().getMeetingDiagnostics(meetingId)).toMatchObject({ summary: { state: null } })
  await diagnostics.settle()
  expect(vi.getTimerCount()).toBe(0)
  const read = await open().getMeetingDiagnostics(meetingId)
  expect(read?.summary.state).toBe("recording")
})

it("keeps the latest files and those of others, and reads none but its own", async () => {
  mkdirSync(folder, { recursive: true })
  // Replaces the last two characters of the id by 20 to 70, so none of these is the meeting that
  // starts below, which ends in 10.
  const ofMeeting = (index: number) => `${meetingId.slice(0, -2)}${index + 20}.json`
  const others = ["meetings.json", "meetings.damaged-1.json"]
  const earlier = [...others, ...Array.from({ length: 51 }, (_, index) => ofMeeting(index))]
  for (const [index, name] of earlier.entries()) {
    const path = join(folder, name)
    writeFileSync(path, "{}")
    utimesSync(path, index + 1, index + 1)
  }
  await start().settle()
  // The two oldest of the 51 earlier meetings go: 49 stay, and the new one makes 50. The two other
  // files are older still, and stay because they aren't of a meeting.
  const kept = [...others, `${meetingId}.json`, ...earlier.slice(4)]
  expect(new Set(readdirSync(folder))).toEqual(new Set(kept))
  writeFileSync(join(folder, `${meetingId}.json`), '{"schemaVersion":2}')
  expect(await open().getMeetingDiagnostics(meetingId)).toBeNull()
  // The file does exist, so null can only mean that such an id isn't followed out of the folder.
  writeFileSync(join(folder, "../secret.json"), "{}")
  expect(await open().getMeetingDiagnostics("../secret")).toBeNull()
})

it("makes of anything what can be written down", () => {
  const endless: Record<string, unknown> = {}
  endless["self"] = endless
  expect(
    sanitizeDiagnosticValue({
      number: Infinity,
      error: new TypeError("odd"),
      list: Array.from({ length: 60 }, (_, index) => index),
      big: 7n,
      run: () => {}
    })
  ).toEqual({
    number: null,
    error: { name: "TypeError", message: "odd" },
    list: Array.from({ length: 50 }, (_, index) => index),
    big: "7",
    run: "unsupported"
  })
  expect(JSON.stringify(sanitizeDiagnosticValue(endless))).toContain("unsupported")
})
