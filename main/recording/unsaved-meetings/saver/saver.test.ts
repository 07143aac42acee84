/*
 * Runs the saver with a real store in a temporary folder and a service that answers from lists.
 * aSaver builds both the client and the saver, records the procedures called in order, and leaves
 * the latest states in a shared variable. A test stores a meeting first and then sets an identity,
 * which starts the saving. Retries wait on faked timers, which the tests or vi.waitFor move
 * forward.
 */
import { TRPCClientError } from "@trpc/client"
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import { ada, aMeeting } from "../fixtures/aMeeting.ts"
import { buildOggPage, buildOpusHead } from "../ogg/pages.ts"
import type { RecordingClient } from "../service-calls/meetingCalls.ts"
import { UnsavedMeetings } from "../store/UnsavedMeetings.ts"
import { UnsavedMeetingSaver, type SaverDependencies } from "./UnsavedMeetingSaver.ts"

const { id } = aMeeting()
/**
 * Nothing is read from here, as readRecordingArtifact answers with aSound.
 */
const filePath = "/somewhere/audio_in.ogg"
let folder = ""
let store: UnsavedMeetings
let saver: UnsavedMeetingSaver
let states: readonly MeetingSaveState[] = []

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "saver-"))
  store = new UnsavedMeetings(folder)
  // Only these two are faked: the backoff passes without waiting, while the clock and the disk
  // work as usual.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
})
afterEach(() => {
  // Comes first, so that no retry starts once the folder is gone.
  saver.stop()
  vi.useRealTimers()
  // rmSync tries again when the folder is busy or not empty, as it may be when a write is just
  // ending.
  rmSync(folder, { recursive: true, maxRetries: 5 })
})

const place = { artifactId: "file", storageUrl: "https://storage/file" }

/**
 * Both fields matter: the saver tells conflicts and lost meetings by the code, while SaveFailure
 * and the upload go by the HTTP status.
 */
const refusal = (code: string, httpStatus: number) =>
  Object.assign(new TRPCClientError(code), { data: { code, httpStatus } })

/** By procedure, what the service answers one time after the other; the last answer stays. */
type Answers = Readonly<
  Partial<Record<"start" | "finish" | "places" | "put" | "whose" | "rename", readonly unknown[]>>
>

/**
 * Sets the shared saver, which afterEach stops, so each test has to call this once.
 */
function aSaver(answers: Answers = {}) {
  const calls: string[] = []
  const titles: string[] = []
  const answer = (name: keyof Answers, usual: unknown) => async () => {
    const list = answers[name] ?? [usual]
    // Earlier calls of the same name give the index, capped at the last answer: with two answers,
    // the calls get 0, 1, 1 and so on. The call is recorded only afterwards, or the first one
    // would skip an answer.
    const next = list[Math.min(calls.filter((call) => call === name).length, list.length - 1)]
    calls.push(name)
    // Errors in a list are thrown. A promise is returned and thereby awaited, which lets a test
    // hold an answer back.
    if (next instanceof Error) throw next
    return next
  }
  const client = {
    meetingNotes: {
      startMeeting: { mutate: answer("start", { id, ...ada }) },
      finishMeeting: {
        mutate: answer("finish", {
          id,
          hasRecordingTrainingConsent: true,
          isRecordingTrainingSharingAllowed: true
        })
      },
      createRecordingArtifactUploadUrlsForMeeting: {
        mutate: answer("places", { uploadTargets: [place] })
      },
      renameMeeting: {
        async mutate({ title }: { readonly title: string }) {
          // Throws when the title is refused, so titles holds only those that were taken.
          await answer("rename", null)()
          titles.push(title)
        }
      },
      privateContext: { query: answer("whose", null) }
    }
  }
  const told = {
    onSaved: vi.fn<SaverDependencies["onSaved"]>(),
    onSaveFailed: vi.fn<SaverDependencies["onSaveFailed"]>(),
    onGivenUp: vi.fn<SaverDependencies["onGivenUp"]>(),
    onSoundRefused: vi.fn<SaverDependencies["onSoundRefused"]>()
  }
  saver = new UnsavedMeetingSaver({
    store,
    ...told,
    // The same client for any owner, and deaf to the signal: after an abort, it is the saver's own
    // checks that must stop an attempt.
    openClient: () => client as unknown as RecordingClient,
    readRecordingArtifact: async () => ({ type: "file", filePath, bytes: aSound }),
    upload: answer("put", { type: "completed", status: 200 }) as SaverDependencies["upload"],
    markMeetingStarted: () => {},
    onStatesChange: (next) => void (states = next),
    trackEvent: () => {}
  })
  return { calls, titles, ...told }
}

/**
 * One second of sound: 48,312 less a pre-skip of 312 leaves 48,000 samples at 48 kHz. With nothing
 * left, the file would be passed over and no upload tried.
 */
const aSound = Buffer.concat([
  buildOggPage({
    headerType: 2,
    granulePosition: 0,
    serialNumber: 1,
    sequenceNumber: 0,
    packets: [buildOpusHead({ channelCount: 1, preSkip: 312, inputSampleRate: 16_000 })]
  }),
  buildOggPage({
    headerType: 4,
    granulePosition: 48_312,
    serialNumber: 1,
    sequenceNumber: 1,
    packets: [new Uint8Array(300)]
  })
])

const withSound = aMeeting({ recordingArtifacts: [{ channel: "audio_in", filePath }] })

// Each upload asks for a new address, so every "put" follows a "places" of its own. Where the
// service was away, five attempts are made: one fails at the start, two at the upload and one at
// the finish, and the last repeats only the finish, since start and sound were recorded. An
// address that has run out is replaced within the same attempt.
it.each([
  { when: "all goes well", answers: {}, calls: ["start", "places", "put", "finish"] },
  {
    when: "an earlier run died before it heard that all was done",
    answers: { start: [refusal("CONFLICT", 409)], finish: [refusal("CONFLICT", 409)] },
    calls: ["start", "places", "put", "finish"]
  },
  {
    when: "the service was away, and each time at another step",
    answers: {
      start: [new TRPCClientError("offline"), { id }],
      put: [
        { type: "completed", status: 503 },
        { type: "failed" },
        { type: "completed", status: 200 }
      ],
      finish: [refusal("TOO_MANY_REQUESTS", 429), { id }]
    },
    calls: ["start", "start", "places", "put", "places", "put", "places", "put", "finish", "finish"]
  },
  {
    when: "the machine has slept until the address for the sound had run out",
    answers: {
      put: [
        { type: "completed", status: 403 },
        { type: "completed", status: 200 }
      ]
    },
    calls: ["start", "places", "put", "places", "put", "finish"]
  },
  {
    when: "the service has forgotten the start, and its sound with it",
    answers: { finish: [refusal("NOT_FOUND", 404), { id }] },
    calls: ["start", "places", "put", "finish", "start", "places", "put", "finish"]
  },
  {
    when: "the service still waits for the sound that an earlier run has announced",
    answers: { places: [refusal("CONFLICT", 409), { uploadTargets: [place] }] },
    calls: ["start", "places", "places", "put", "finish"]
  },
  {
    when: "the service asks for the start before it takes any sound",
    answers: { places: [refusal("NOT_FOUND", 404), { uploadTargets: [place] }] },
    calls: ["start", "places", "start", "places", "put", "finish"]
  }
])("saves a meeting once, when $when", async ({ answers, calls }) => {
  store.saveUnsavedMeeting(withSound)
  const service = aSaver(answers)
  saver.setActiveIdentity(ada)
  await vi.waitFor(async () => {
    // A minute per round, as often as it takes, gets through several backoffs in a row.
    await vi.advanceTimersByTimeAsync(60_000)
    expect(service.onSaved).toHaveBeenCalledOnce()
  })
  // The exact list also shows that no step was repeated needlessly.
  expect(service.calls).toEqual(calls)
  expect(service.onSoundRefused).not.toHaveBeenCalled()
  expect([store.readUnsavedMeetings(), states]).toEqual([[], []])
})

// A 413 won't pass, so the sound is left out at its first failure. A 409 may pass, and only the
// twentieth failure ends the waiting: the artifact comes with 19, and this attempt adds one.
it.each([
  { when: "at once", answers: { put: [{ type: "completed", status: 413 }] } },
  {
    when: "again and again",
    answers: { places: [refusal("CONFLICT", 409)] },
    failureCount: 19
  }
])(
  "saves the words alone when the service refuses the sound $when, and then says so",
  async ({ answers, failureCount = 0 }) => {
    const artifact = { channel: "audio_in", filePath, failureCount } as const
    store.saveUnsavedMeeting(aMeeting({ recordingArtifacts: [artifact] }))
    const { calls, onSaved, onSoundRefused } = aSaver(answers)
    // Checked at the moment of the call: the words must be with the service before anyone hears
    // that the sound is not. If this fails, it throws inside the attempt before onSaved, and the
    // wait below fails as well.
    onSoundRefused.mockImplementation(() => expect(calls).toContain("finish"))
    saver.setActiveIdentity(ada)
    await vi.waitFor(() => expect(onSaved).toHaveBeenCalledOnce())
    expect(onSoundRefused).toHaveBeenCalledOnce()
  }
)

it("keeps a meeting that the service refuses, and tries again when asked", async () => {
  store.saveUnsavedMeeting(withSound)
  const { onSaved, onGivenUp } = aSaver({ finish: [refusal("BAD_REQUEST", 400), { id }] })
  saver.setActiveIdentity(ada)
  await vi.waitFor(() => expect(onGivenUp).toHaveBeenCalledOnce())
  expect(states).toMatchObject([{ status: "failed", nextRetryAt: null, failureReason: "refused" }])
  expect(store.find(id)).not.toBeNull()
  // Removes the failed entry, without which #consider would pass the meeting over. The second
  // answer in the list then takes it.
  saver.retryNow(id)
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledOnce())
})

it("keeps a meeting of which no word was written down, when the service refuses its sound", async () => {
  // With an empty transcript the sound can't be left out, so the same 413 that elsewhere costs
  // only the sound gives up the whole meeting.
  store.saveUnsavedMeeting({ ...withSound, transcript: [] })
  const { onSaved, onGivenUp } = aSaver({
    put: [
      { type: "completed", status: 413 },
      { type: "completed", status: 200 }
    ]
  })
  saver.setActiveIdentity(ada)
  await vi.waitFor(() => expect(onGivenUp).toHaveBeenCalledOnce())
  expect(store.find(id)).not.toBeNull()
  saver.retryNow(id)
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledOnce())
})

it("tries at once when the service may be back, but not before the time that it has named", async () => {
  store.saveUnsavedMeeting(withSound)
  // The named wait marks the entry as put off, which retryWaiting respects.
  const busy = Object.assign(new TRPCClientError("busy"), {
    data: { code: "TOO_MANY_REQUESTS", httpStatus: 429, rateLimit: { retryAfterSeconds: 60 } }
  })
  const { calls } = aSaver({ finish: [new TRPCClientError("offline"), busy] })
  saver.setActiveIdentity(ada)
  // The first round finds the offline failure, and retryWaiting starts attempt two at once. That
  // one is told to wait 60 seconds, so the second retryWaiting changes nothing and the third round
  // still counts 2.
  for (const attempts of [1, 2, 2]) {
    await vi.waitFor(() => expect(states[0]?.status).toBe("waiting"))
    expect(calls.filter((call) => call === "finish")).toHaveLength(attempts)
    saver.retryWaiting()
  }
})

it("sends nothing of one person while another is there, or another workspace", async () => {
  store.saveUnsavedMeeting(withSound)
  const { calls, onSaved } = aSaver({ start: [new TRPCClientError("offline"), { id }] })
  for (const identity of [null, { ...ada, userId: "bob" }, { ...ada, workspaceId: "shop" }]) {
    saver.setActiveIdentity(identity)
    // Ten minutes, twice the cap of the backoff, so that any retry still planned would have shown.
    await vi.advanceTimersByTimeAsync(600_000)
    expect([calls, states]).toEqual([[], []])
  }
  saver.setActiveIdentity(ada)
  await vi.waitFor(() => expect(states[0]?.status).toBe("waiting"))
  // The switch comes while a retry is planned, and must clear its timer: "start" is not called a
  // second time.
  saver.setActiveIdentity({ ...ada, userId: "bob" })
  await vi.advanceTimersByTimeAsync(600_000)
  expect([calls, states]).toEqual([["start"], []])
  // Held before the owner is back, so the new identity alone starts nothing; release does.
  saver.hold(id)
  saver.setActiveIdentity(ada)
  expect(calls).toEqual(["start"])
  saver.release(id)
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledOnce())
})

it("saves an early meeting that names nobody for its owner, and shows it to no colleague", async () => {
  store.saveUnsavedMeeting({ ...withSound, owner: { ...ada, userId: null } })
  // The service knows no such meeting of the colleague's, and then names the place of it for its
  // owner.
  const { calls, onSaved } = aSaver({ whose: [null, ada] })
  saver.setActiveIdentity({ ...ada, userId: "bob" })
  await vi.advanceTimersByTimeAsync(600_000)
  expect([calls, states]).toEqual([["whose"], []])
  saver.setActiveIdentity(ada)
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledOnce())
})

it("tells of a meeting by the name that it was given before the service knew it", async () => {
  store.saveUnsavedMeeting(withSound)
  // The only answer is repeated for good, so the start stays pending and the rename touches the
  // store alone.
  aSaver({ start: [new TRPCClientError("offline")] })
  saver.setActiveIdentity(ada)
  await saver.rename(id, "Harbour market")
  expect(states).toMatchObject([{ title: "Harbour market", isKnownToService: false }])
  expect(store.find(id)).toMatchObject({ title: "Harbour market", generateTitle: false })
})

it("brings a title along that is typed while the service takes the meeting, or right after it", async () => {
  store.saveUnsavedMeeting(withSound)
  // Keeps the finish open while the title is typed.
  const taking = Promise.withResolvers<object>()
  const { calls, titles, onSaved } = aSaver({ finish: [taking.promise] })
  saver.setActiveIdentity(ada)
  await vi.waitFor(() => expect(calls).toContain("finish"))
  // Goes to the store, as the meeting is still there. The attempt finds it when it reads the title
  // again after the finish.
  await saver.rename(id, "Harbour")
  taking.resolve({ id })
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledOnce())
  // By now the store has forgotten the meeting, so this title goes straight to the service.
  await saver.rename(id, "Harbour market")
  expect(titles).toEqual(["Harbour", "Harbour market"])
})

it("counts a meeting as saved, though the service refuses its late title", async () => {
  store.saveUnsavedMeeting({ ...withSound, title: "Harbour" })
  const { onSaved, onGivenUp } = aSaver({
    finish: [refusal("CONFLICT", 409)],
    rename: [refusal("BAD_REQUEST", 400)]
  })
  saver.setActiveIdentity(ada)
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledOnce())
  expect(onGivenUp).not.toHaveBeenCalled()
})

it("forgets a meeting that was deleted before its recording was over", async () => {
  store.saveUnsavedMeeting(withSound)
  const { calls } = aSaver()
  saver.hold(id)
  saver.setActiveIdentity(ada)
  saver.discard(id)
  // A held meeting is only marked, and goes when it is released.
  expect(store.find(id)).not.toBeNull()
  saver.release(id)
  // Leaves time for a save that should not happen.
  await vi.advanceTimersByTimeAsync(600_000)
  expect([calls, states, store.readUnsavedMeetings()]).toEqual([[], [], []])
})
