/*
 * Drives UpdatesService through whole update stories with a scripted feed, emitted updater events
 * and a test clock. Each test gets a service from `play`, moves time by hand, and compares the
 * recorded updater calls and the reported progress. Checks that would wait for a silent feed run
 * in a child fiber, so that the test can go on and move the clock. No test waits for the service's
 * long pauses in real time.
 */
import { Effect } from "effect"
import { TestClock } from "effect/testing"
import { expect, it } from "vitest"
import { addLogSink } from "../../base/telemetry/index.ts"
import { playUpdates as play } from "./fixtures/playUpdates.ts"

/**
 * Counts how often the updater was asked to look, whatever came of it.
 */
const checks = (calls: readonly unknown[][]) =>
  calls.filter(([name]) => name === "checkForUpdates").length

it("finds a version by itself, downloads it and installs it on request", () =>
  play((updates, { feed, calls, emit, status }) =>
    Effect.gen(function* () {
      feed.answer = async () => "1.3.0"
      yield* updates.initialize
      // Setting up only configures the updater: no check is among the calls yet.
      expect(calls).toEqual([
        ["setChannel", "latest"],
        ["setAutoDownload", true]
      ])
      // The first check comes by itself within this half minute.
      yield* TestClock.adjust("30 seconds")
      expect(status()).toBe("available")
      emit("download-progress", { percent: 40, total: 100 })
      expect(updates.progress().update).toEqual({ status: "downloading", percent: 40 })
      emit("update-downloaded", "1.3.0")
      expect(updates.progress().update).toEqual({ status: "ready", version: "1.3.0" })
      // A version that is ready ends the looking: a whole day later the count is still one.
      yield* TestClock.adjust("1 day")
      expect(checks(calls)).toBe(1)
      expect(yield* updates.quitAndInstall).toBe(true)
      expect(calls.at(-1)).toEqual(["quitAndInstall", { isSilent: false, isStartedAgain: true }])
    })
  ))

it("holds a finished download back while a recording runs", () =>
  play((updates, { feed, calls, emit, status }) =>
    Effect.gen(function* () {
      feed.answer = async () => "1.3.0"
      yield* updates.runCheck("automatic")
      yield* updates.setPaused(true)
      // Pausing twice in a row must act like pausing once; the calls below hold a single `false`.
      yield* updates.setPaused(true)
      // The download ends during the recording, so the service reports it as deferred and offers
      // it only when the pause ends.
      emit("update-downloaded", "1.3.0")
      expect(status()).toBe("deferred-during-recording")
      yield* updates.setPaused(false)
      expect(status()).toBe("ready")
      yield* TestClock.adjust("1 hour")
      // The one check is the first one: no further look follows the recording, as a version is
      // already waiting.
      expect(calls).toEqual([
        ["checkForUpdates"],
        ["setAutoDownload", false],
        ["setAutoDownload", true]
      ])
    })
  ))

it("looks again a while after a recording, unless another one has begun", () =>
  play((updates, { feed, calls, status }) =>
    Effect.gen(function* () {
      // A promise that does not settle keeps the check open for as long as the test needs it.
      feed.answer = () => new Promise(() => {})
      yield* Effect.forkChild(updates.runCheck("automatic"))
      // Lets the forked check run up to its wait; without this its status might not be set yet.
      yield* Effect.yieldNow
      expect(status()).toBe("checking")
      yield* updates.setPaused(true)
      // A recording gives up the running check, and the status falls back to idle instead of
      // staying at checking.
      expect(status()).toBe("idle")
      yield* updates.setPaused(false)
      // One second short of the minute after which the service looks again. The new recording
      // calls that look off, so even an hour later there has been one check.
      yield* TestClock.adjust("59 seconds")
      yield* updates.setPaused(true)
      yield* TestClock.adjust("1 hour")
      expect(checks(calls)).toBe(1)
      yield* updates.setPaused(false)
      feed.answer = async () => null
      // The wait starts afresh after the second recording and takes the full minute, which brings
      // the second check.
      yield* TestClock.adjust("1 minute")
      expect(checks(calls)).toBe(2)
      expect(status()).toBe("up-to-date")
    })
  ))

it("tries again after longer and longer pauses, also when the feed never answers", () =>
  play((updates, { feed, calls }) =>
    Effect.gen(function* () {
      feed.answer = () => new Promise(() => {})
      yield* Effect.forkChild(updates.runCheck("automatic"))
      // A feed that stays silent for 30 seconds counts as offline.
      yield* TestClock.adjust("30 seconds")
      expect(updates.progress().update).toMatchObject({ status: "error", kind: "offline" })
      feed.answer = () => Promise.reject(new Error("getaddrinfo ENOTFOUND updates.test"))
      // The first new try comes after one minute and the next one two minutes later: the count
      // stays at 2 after one more minute and reaches 3 after another.
      yield* TestClock.adjust("1 minute")
      expect(checks(calls)).toBe(2)
      yield* TestClock.adjust("1 minute")
      expect(checks(calls)).toBe(2)
      feed.answer = async () => null
      yield* TestClock.adjust("1 minute")
      expect(checks(calls)).toBe(3)
      // An answer, even one without a new version, ends the series of tries.
      yield* TestClock.adjust("1 day")
      expect(checks(calls)).toBe(3)
    })
  ))

it.each([
  { whose: "the user's", isAsked: true },
  { whose: "its own", isAsked: false }
])("makes a failed download news only after $whose check: $isAsked", ({ isAsked }) =>
  play((updates, { feed, emit }) =>
    Effect.gen(function* () {
      feed.answer = async () => "1.3.0"
      // `yield*` takes in the whole conditional, so it runs whichever effect was chosen. The check
      // itself succeeds; the error that follows therefore belongs to the download.
      yield* isAsked ? updates.requestCheck : updates.runCheck("automatic")
      emit("error", new Error("net::ERR_TUNNEL_CONNECTION_FAILED"))
      // The failure is recorded in both cases, and only `isFailureNews` depends on who asked.
      expect(updates.progress()).toMatchObject({
        update: { status: "error", kind: "download" },
        downloadFailed: true,
        isFailureNews: isAsked
      })
      yield* updates.dismissFailure
      expect(updates.progress().isFailureNews).toBe(false)
    })
  )
)

it.each([
  {
    end: "the user refuses an administrator's rights",
    message: "Command failed with exit code 126",
    line: "warn Auto-updater quitAndInstall cancelled"
  },
  {
    end: "the installer fails",
    message: "No space left",
    line: "error Auto-updater quitAndInstall failed"
  }
])("goes on when $end", async ({ message, line }) => {
  const lines: string[] = []
  const stop = addLogSink(({ level, module, message: text }) => {
    if (module === "updates") lines.push(`${level} ${text}`)
  })
  // Lines from before the first sink come at once.
  lines.length = 0
  await play(
    (updates, { updater, emit }) =>
      Effect.gen(function* () {
        // Reports the failure from within the call, as an installer that cannot go on would;
        // `quitAndInstall` has to turn it into a plain false.
        updater.quitAndInstall = () => emit("error", new Error(message))
        emit("update-downloaded", "1.3.0")
        expect(yield* updates.quitAndInstall).toBe(false)
        // The update stays ready and the request is cleared, so the install can be asked for
        // again.
        expect(updates.progress()).toMatchObject({ update: { status: "ready" }, request: "none" })
      }),
    { updater: { needsAdministrator: true } }
  )
  stop()
  // The same event gives a warning for exit code 126 and an error for the full disk, and exactly
  // one line each time.
  expect(lines).toEqual([line])
})

it("tells somebody who is signed out in a message box", () =>
  play(
    (updates, { questions }) =>
      Effect.gen(function* () {
        // Forked, because the test has to answer the message box itself while the request is under
        // way.
        yield* Effect.forkChild(updates.requestCheckFromMenu)
        // `expect.poll` waits in real time, which the test clock does not move.
        yield* Effect.promise(() => expect.poll(() => questions.length).toBe(1))
        expect(questions[0]!.box).toMatchObject({ title: "Oska", message: "Oska is up to date" })
        questions[0]!.answer(0)
      }),
    { isSignedIn: false }
  ))

it("keeps the chosen channel for versions from the same channel", () =>
  play((updates, { calls, stored }) =>
    Effect.gen(function* () {
      yield* updates.setChannel("beta")
      // Choosing a channel also starts a check at once.
      expect(calls).toEqual([["setChannel", "beta"], ["checkForUpdates"]])
      // The channel is stored together with the default it was chosen under, which lets the
      // service tell whether a later version comes from the same channel. Both are JSON texts,
      // hence the inner quotes.
      expect(Object.fromEntries(stored)).toEqual({
        updateChannel: '"beta"',
        updateChannelDefault: '"latest"'
      })
      yield* updates.setChannel("latest")
      // Going back to the default removes both entries instead of storing "latest".
      expect(stored.size).toBe(0)
    })
  ))

it("leaves an install alone that runs from its sources", () =>
  play(
    (updates, { calls }) =>
      Effect.gen(function* () {
        yield* updates.initialize
        yield* updates.requestCheck
        yield* updates.setPaused(true)
        yield* TestClock.adjust("1 day")
        // Starting, asking, pausing and waiting all leave the updater untouched when it cannot
        // update.
        expect(calls).toEqual([])
        expect(updates.progress().update).toEqual({ status: "disabled" })
      }),
    { updater: { canUpdate: false } }
  ))

it("opens the page with new versions for those who install them by hand", () =>
  play(
    (updates, { opened }) =>
      Effect.gen(function* () {
        yield* updates.requestCheck
        expect(opened).toEqual(["https://oska.test/download"])
        // The request remembers that the page was opened; toCheck reads it as "unavailable" with
        // `opened` true.
        expect(updates.progress().request).toBe("download_opened")
      }),
    { updater: { canUpdate: false, downloadPage: "https://oska.test/download" } }
  ))
