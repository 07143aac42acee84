/*
 * Runs a real `RecordingSessionManager` from the first start to the saved meeting, with fake time
 * and a folder on disk. `aSession` signs Ada in and returns the manager with the levers of its
 * surroundings: sound, speech, connection and the service's answers. The tests begin, pause and
 * end recordings, often in the middle of another change, and then compare the file, the states of
 * the pill and the reasons returned. `finalizeRecording` returns before the meeting is complete,
 * so `getPendingRecordingEnd` has to be awaited before the final result is read.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { UnsavedMeeting } from "../unsaved-meetings/index.ts"
import { aRecordingHost } from "./fixtures/aRecordingHost.ts"
import { RecordingSessionManager } from "./RecordingSessionManager.ts"

const ada = { userId: "ada", organizationId: "studio", workspaceId: "main", sessionVersion: "1" }
const HOUR_MS = 3_600_000
let folder = ""

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "session-"))
  // Timers and clocks are faked, but not `setImmediate` or `nextTick`, so work on files goes on
  // while the time stands still. What depends on the disk is therefore awaited with `vi.waitFor`,
  // which itself moves the fake clock a little with each try.
  vi.useFakeTimers({
    toFake: ["setTimeout", "clearTimeout", "setInterval", "clearInterval", "Date", "performance"]
  })
})
afterEach(() => {
  vi.useRealTimers()
  // Tries again when a file in the folder is still held open.
  rmSync(folder, { recursive: true, maxRetries: 5 })
})

function aSession() {
  const around = aRecordingHost(folder)
  const manager = new RecordingSessionManager(around.host)
  // Without an identity `begin` would return "signed_out", so this comes before anything else.
  manager.handleIdentityReport(ada)
  return { ...around, manager, read }
}

/** As the next start finds them. */
function read(): readonly UnsavedMeeting[] {
  // Reads the file afresh each time, so a test sees what has reached the disk and not what the
  // manager holds in memory.
  const file = JSON.parse(readFileSync(join(folder, "meetings.json"), "utf8")) as {
    readonly meetings: Readonly<Record<string, UnsavedMeeting>>
  }
  return Object.values(file.meetings)
}

it("records without a gap, keeps what a crash would take, and hands the meeting on", async () => {
  const { manager, surroundings, pill, written, released } = aSession()
  // Null means that the recording runs. A string is the reason why it did not begin.
  expect(await manager.begin("shortcut")).toBeNull()
  expect(await manager.begin("tray")).toBe("already_recording")
  surroundings.feed(3)
  surroundings.say({ text: "Good morning" })
  // Ten seconds are one `CHECKPOINT_INTERVAL_MS`, after which the file must hold enough to survive
  // a crash.
  await vi.advanceTimersByTimeAsync(10_000)
  const asAfterACrash = {
    isCutShortByCrash: true,
    transcript: [{ text: "Good morning" }],
    recordingArtifacts: [{}]
  }
  await vi.waitFor(() => expect(read()).toMatchObject([asAfterACrash]))

  await manager.pauseRecording("tray")
  surroundings.feed(5)
  await vi.advanceTimersByTimeAsync(60_000)
  await manager.resumeRecording("tray")
  surroundings.feed(1)
  await vi.advanceTimersByTimeAsync(5000)
  // Ten seconds before the pause and five after it; the minute in between does not count. Rounded
  // down, because waiting for the file may add some milliseconds.
  expect(Math.floor(manager.getRecordingDurationMs() / 1000)).toBe(15)
  // Three pieces before the pause are 0 to 2. The five fed during the pause are dropped, and the
  // one after it becomes 3, so the numbers run on.
  expect(written).toEqual(["audio_in 0", "audio_in 1", "audio_in 2", "audio_in 3"])

  manager.setMeetingTitle("Plan")
  await manager.finalizeRecording("tray")
  await manager.getPendingRecordingEnd()
  expect(read()).toMatchObject([
    {
      title: "Plan",
      generateTitle: false,
      status: "success",
      recordingArtifacts: [{ finalized: { endedAtSeconds: 1 } }]
    }
  ])
  // The mark stands in the file from the checkpoint on and is taken away by a proper end. Left
  // there, the meeting would look cut short.
  expect(read()[0]).not.toHaveProperty("isCutShortByCrash")
  expect(released).toEqual([read()[0]!.id])
  expect(pill).toEqual([
    "starting",
    "recording",
    "paused",
    "recording",
    "stopping",
    "finalizing",
    "saving",
    "success"
  ])
})

it("begins the next meeting at once, while the service still writes the last one down", async () => {
  const { manager, surroundings, pill, released } = aSession()
  const lastWords = Promise.withResolvers<object>()
  surroundings.ending = lastWords.promise
  await manager.begin("shortcut")
  const first = manager.getMeetingId()
  surroundings.feed(1)
  await manager.finalizeRecording("shortcut")
  const end = manager.getPendingRecordingEnd()
  expect(await manager.begin("shortcut")).toBeNull()
  // Empties the array in place, since the host goes on writing to this same one. Whatever the end
  // of the first meeting did to the pill would show up here.
  pill.length = 0
  lastWords.resolve({ isRateLimited: true })
  await end
  expect([released, pill, manager.isRecording()]).toEqual([[first], [], true])
  // The second meeting still runs, yet its entry already reads "success". The limit reported for
  // the first one changes the first one alone.
  expect(read().map(({ status }) => status)).toEqual(["rate_limited", "success"])
})

it("keeps a title that is typed in a pause, or while the last words are written down", async () => {
  const { manager, host, surroundings } = aSession()
  const lastWords = Promise.withResolvers<object>()
  surroundings.ending = lastWords.promise
  await manager.begin("shortcut")
  const id = manager.getMeetingId()!
  await manager.pauseRecording("shortcut")
  manager.setMeetingTitle("Plan")
  await vi.waitFor(() => expect(read()[0]?.title).toBe("Plan"))
  await manager.finalizeRecording("tray")
  // Changes the title in the store behind the manager's back. The end must build on what is stored
  // then, or it would put its own "Plan" over "Harbour".
  await host.store.changeUnsavedMeeting(id, (meeting) => ({ ...meeting, title: "Harbour" }))
  lastWords.resolve({})
  await manager.getPendingRecordingEnd()
  expect(read()[0]).toMatchObject({ title: "Harbour", status: "success" })
})

it("carries out what is asked in the middle of a change: the end, and the next beginning", async () => {
  const { manager } = aSession()
  const starting = manager.begin("shortcut")
  // Somebody else is there before the first one's meeting has begun.
  manager.handleIdentityReport({ ...ada, userId: "bob", sessionVersion: "2" })
  // The start is carried through and reports success, and only then does the change of person end
  // it.
  expect(await starting).toBeNull()
  await vi.waitFor(() => expect(manager.isActive()).toBe(false))

  await manager.begin("shortcut")
  const first = manager.getMeetingId()
  const pausing = manager.pauseRecording("recorder_window")
  const stopping = manager.finalizeRecording("recorder_window")
  await pausing
  // Asked while the stop is still under way. It must wait for that and begin a new meeting, not
  // return "already_recording".
  const next = manager.begin("shortcut")
  await stopping
  expect(await next).toBeNull()
  expect([manager.isRecording(), manager.getMeetingId() === first]).toEqual([true, false])
})

it("tells a service of the meeting that was away at its beginning", async () => {
  const { manager, host, surroundings } = aSession()
  const { startMeeting } = surroundings
  await manager.begin("shortcut")
  await vi.advanceTimersByTimeAsync(1000)
  expect(startMeeting).toHaveBeenCalledOnce()
  surroundings.changeLiveStream({ status: "unavailable", outageStartedAtMs: null })
  // From now on the service takes the meeting and `pendingStart` is removed from the file, which
  // is the sign that it need not be told again.
  startMeeting.mockImplementation(({ id }) =>
    host.store.changeUnsavedMeeting(id, ({ pendingStart: _told, ...meeting }) => meeting)
  )
  for (let outage = 0; outage < 2; outage++) {
    surroundings.changeLiveStream({ status: "connected" })
    await vi.waitFor(() => expect(read()[0]).not.toHaveProperty("pendingStart"))
  }
  // One call at the beginning and one at the first connection. The second connection finds no
  // `pendingStart` and adds none.
  expect(startMeeting).toHaveBeenCalledTimes(2)
})

it("pauses at once and goes on at once, however slow the disk is", async () => {
  const { manager, host, surroundings, written } = aSession()
  const sound = host.createRecordingArtifactSession("first")
  vi.spyOn(host, "createRecordingArtifactSession").mockReturnValue(
    Object.assign(sound, { sync: () => new Promise<void>(() => {}) })
  )
  await manager.begin("shortcut")
  await manager.pauseRecording("shortcut")
  surroundings.feed(1)
  expect([manager.isPaused(), written]).toEqual([true, []])
  await manager.resumeRecording("shortcut")
  expect(manager.isRecording()).toBe(true)
})

it("waits for no service, and says why nothing is recorded", async () => {
  const { manager, surroundings, captureResult, pill } = aSession()
  // The service never answers, and `begin` must return all the same.
  surroundings.startMeeting.mockReturnValue(new Promise(() => {}))
  captureResult.value = null
  expect(await manager.begin("shortcut")).toBe("no_microphone")
  expect(pill.at(-1)).toBe("error")
  // A start without a microphone still leaves a meeting in the file, as an error without sound,
  // and no title is to be made for it.
  expect(read()).toMatchObject([{ status: "error", generateTitle: false, recordingArtifacts: [] }])
  captureResult.value = { systemAudioAvailable: false, lastDataTimestamp: performance.now() }
  expect(await manager.begin("shortcut")).toBeNull()
  await manager.finalizeRecording("shortcut")
  await manager.getPendingRecordingEnd()
  expect(pill.at(-1)).toBe("audio_missing")
  manager.handleIdentityReport(null)
  expect(await manager.begin("shortcut")).toBe("signed_out")
})

it("ends when somebody else signs in, who hears nothing of it, and goes on in another workspace", async () => {
  const { manager, surroundings, told } = aSession()
  const lastWords = Promise.withResolvers<object>()
  surroundings.ending = lastWords.promise
  await manager.begin("shortcut")
  manager.setMeetingTitle("Plan")
  manager.handleIdentityReport({ ...ada, workspaceId: "shop", sessionVersion: "2" })
  expect(manager.isRecording()).toBe(true)
  // The recording stays where it began. Under session version "2" Ada is in "shop", so she is told
  // that the meeting belongs to "main".
  expect(manager.getMeetingContextElsewhere("2")).toEqual({
    organizationId: "studio",
    workspaceId: "main"
  })
  // Only what is told from the change of person on is checked. The current events are added below,
  // since they too would reach Bob.
  told.length = 0
  manager.handleIdentityReport({ ...ada, userId: "bob", sessionVersion: "3" })
  await vi.waitFor(() => expect(manager.isActive()).toBe(false))
  told.push(...manager.getCurrentEvents())
  lastWords.resolve({})
  await manager.getPendingRecordingEnd()
  const states = told.filter((event) => "title" in event)
  expect(states.every(({ state, meetingId, title }) => !(state ?? meetingId ?? title))).toBe(true)
  expect(read()[0]?.owner).toMatchObject({ userId: "ada", workspaceId: "main" })
})

it("looks for the others again, and takes silence for none while nobody could tell", async () => {
  const { manager, surroundings, host, captureResult, pill } = aSession()
  const warnings = vi.fn<() => void>()
  const timeouts = vi.fn<() => void>()
  host.events.on("inactivity-detected", warnings).on("inactivity-timeout", timeouts)
  await manager.begin("shortcut")
  const stayThere = async (minutes: number) => {
    for (let second = 0; second < minutes * 60; second++) {
      // An empty piece each second keeps the capture looking alive, so the silence is that of
      // people and not of a broken device.
      surroundings.callbacks!.onDataChunk(new Uint8Array(), performance.now())
      await vi.advanceTimersByTimeAsync(1000)
    }
  }
  surroundings.changeLiveStream({ status: "unavailable", outageStartedAtMs: 1 })
  await stayThere(40)
  expect([warnings.mock.calls.length, timeouts.mock.calls.length]).toEqual([0, 0])
  expect(pill.at(-1)).toBe("live_transcript_unavailable")
  surroundings.changeLiveStream({ status: "connected" })
  // The forty minutes without a connection do not count as silence. Six minutes after it returns
  // there is exactly one warning.
  await stayThere(6)
  expect(warnings).toHaveBeenCalledOnce()

  captureResult.value = null
  surroundings.callbacks!.onSystemError(new Error("gone"))
  await stayThere(1)
  expect(surroundings.restarts.mock.calls.length).toBeGreaterThan(2)
  captureResult.value = { systemAudioAvailable: true, lastDataTimestamp: performance.now() }
  // Gives the repeated attempts a minute to succeed. After that the count must stand still, or the
  // capture would be restarted for ever.
  await stayThere(1)
  const restarts = surroundings.restarts.mock.calls.length
  await stayThere(1)
  expect(surroundings.restarts).toHaveBeenCalledTimes(restarts)
})

it("stops in time before a recording gets too long, whatever the clock is set to", async () => {
  const { manager, host, surroundings } = aSession()
  const near = vi.fn<() => void>()
  host.events.on("max-duration-approaching", near)
  await manager.begin("shortcut")
  surroundings.say({})
  for (const hours of [24, -48]) {
    // Moves the wall clock a day ahead and then two days back. The length must stay under five
    // seconds, so it cannot come from `Date`.
    vi.setSystemTime(Date.now() + hours * HOUR_MS)
    await vi.advanceTimersByTimeAsync(2000)
    expect([near.mock.calls.length, manager.getRecordingDurationMs() < 5000]).toEqual([0, true])
  }
  // Bound before the spy is set, or the replacement would call itself without end.
  const now = performance.now.bind(performance)
  // 294 of the 300 minutes: inside the ten minutes of warning, but before the stop at 299. Ten
  // minutes more make 304, which ends the recording.
  let passedMs = 4.9 * HOUR_MS
  vi.spyOn(performance, "now").mockImplementation(() => now() + passedMs)
  await vi.advanceTimersByTimeAsync(2000)
  expect(near).toHaveBeenCalledOnce()
  passedMs += 600_000
  await vi.advanceTimersByTimeAsync(2000)
  await manager.getPendingRecordingEnd()
  const [{ status, startedAt, endedAt = "" } = {} as UnsavedMeeting] = read()
  expect(status).toBe("max_duration_reached")
  // The wall clock is now a day behind the beginning, so an end read from it would lie before the
  // start. It has to be reckoned from the time that passed.
  expect(Date.parse(endedAt) - Date.parse(startedAt)).toBeGreaterThan(4.9 * HOUR_MS)
})
