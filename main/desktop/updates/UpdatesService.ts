/*
 * Looks for new versions, follows their download and starts the install, and tells pages about it
 * through one observable state. A check asks the feed under a deadline; the updater then reports
 * the download through callbacks, which write to the same state. Next to that state stand plain
 * variables for the pause, the channel, the failures and the download, and these decide what may
 * run. Timers and checks live in fiber handles, each holding one fiber at a time, so that a pause
 * or a change of channel can cancel them. initialize has to run before automatic checks begin.
 */
import {
  Clock,
  Context,
  Effect,
  FiberHandle,
  Layer,
  Schedule,
  Stream,
  SubscriptionRef
} from "effect"
import type { App } from "#desktop-shell"
import { DesktopApp } from "../../base/app/index.ts"
import { Settings } from "../../base/settings/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { translate } from "../../base/texts/index.ts"
import { AuthService } from "../../service/account/index.ts"
import { refreshDesktopAfterUpdate } from "../linux-desktop/index.ts"
import { MainWindow, openExternalSafely } from "../shell/index.ts"
import { CHANNEL_DEFAULT_KEY, CHANNEL_KEY, makeChannelSettings } from "./channel/channelSettings.ts"
import { channelOf, chooseChannel, type UpdateChannel } from "./channel/chooseChannel.ts"
import { storeInSettings } from "./channel/storeInSettings.ts"
import { followDownloads } from "./download/followDownloads.ts"
import { FEED_DEADLINE_MS, makeErrorLog } from "./errors/makeErrorLog.ts"
import { UpdateCheckFailed } from "./errors/UpdateCheckFailed.ts"
import { makeInstaller } from "./makeInstaller.ts"
import { prepareUpdater } from "./prepareUpdater.ts"
import type { UpdateRequest, UpdateSnapshot } from "./UpdateSnapshot.ts"
import { signedOutNotice } from "./views/signedOutNotice.ts"
import { isDownloadFailure } from "./views/toState.ts"

const logger = getLogger("updates")

/** The first windows need the network more. */
const FIRST_CHECK_DELAY = "30 seconds"
const CHECK_INTERVAL = "4 hours"
const FIRST_RETRY_MS = 60_000
const LONGEST_RETRY_MS = 3_600_000
/** What was recorded is sent first. */
const POST_PAUSE_RECHECK_DELAY_MS = 60_000

/**
 * Two things that move apart: where the updater is, and what became of the user's last request. An
 * automatic check changes the first and sets the second back to "none".
 */
export interface UpdateProgress {
  readonly update: UpdateSnapshot
  readonly request: UpdateRequest
  /**
   * Stays true through later checks until a download is complete or the feed has nothing newer.
   */
  readonly downloadFailed: boolean
  /** Whether the user asked for the download that failed, and has not read of it yet. */
  readonly isFailureNews: boolean
}

/** Keeps the installed app current. */
export class UpdatesService extends Context.Service<
  UpdatesService,
  {
    /** Begins to look for new versions. */
    readonly initialize: Effect.Effect<void>
    readonly progress: () => UpdateProgress
    /** The progress now, then each change. */
    readonly changes: Stream.Stream<UpdateProgress>
    /** For what is costly to draw anew: no change for each percent of a download. */
    readonly statusChanges: Stream.Stream<UpdateSnapshot["status"]>
    /** Whether a check can lead the user to a new version. */
    readonly canCheck: () => boolean
    /** Settles when the feed has answered. */
    readonly runCheck: (reason: "automatic" | "manual") => Effect.Effect<void>
    /** The user's own check: pages show what becomes of it. */
    readonly requestCheck: Effect.Effect<void>
    /** The same for somebody who may see no page of the app. */
    readonly requestCheckFromMenu: Effect.Effect<void>
    /**
     * Clears the news only; downloadFailed stays as it is.
     */
    readonly dismissFailure: Effect.Effect<void>
    /** While a recording runs nothing new is downloaded, and what has arrived waits. */
    readonly setPaused: (isPaused: boolean) => Effect.Effect<void>
    /** False when the install did not start; the app then goes on. */
    readonly quitAndInstall: Effect.Effect<boolean>
    /** Null when there are none for this version. */
    readonly showReleaseNotes: Effect.Effect<void> | null
    /** The channel of this version, and the one from which the next comes. */
    readonly channels: () => { readonly own: UpdateChannel; readonly current: UpdateChannel }
    readonly setChannel: (channel: UpdateChannel) => Effect.Effect<void>
  }
>()("updates/UpdatesService") {
  static readonly layer = Layer.effect(
    UpdatesService,
    Effect.suspend(() => makeUpdates)
  )
}

const makeUpdates = Effect.gen(function* () {
  const app = yield* DesktopApp
  const { updater } = app
  const { releaseNotesPage } = updater
  const { getSessionUnsafe } = yield* AuthService
  const { revealMainView } = yield* MainWindow
  const channelSettings = makeChannelSettings(storeInSettings(yield* Settings))
  const errors = makeErrorLog(yield* Clock.Clock)
  const installer = makeInstaller(updater)
  const schedule = yield* FiberHandle.make()
  const postPauseRecheck = yield* FiberHandle.make()
  const pendingRetry = yield* FiberHandle.make()
  const checkInFlight = yield* FiberHandle.make<void, never>()
  // Lets plain callbacks start a fiber in the handle. A new retry takes the place of one that
  // still waits.
  const retry = yield* FiberHandle.runtime(pendingRetry)()

  const state = yield* SubscriptionRef.make<UpdateProgress>({
    update: { status: updater.canUpdate ? "idle" : "disabled" },
    request: "none",
    downloadFailed: false,
    isFailureNews: false
  })
  const progress = (): UpdateProgress => SubscriptionRef.getUnsafe(state)
  // Runs at once, so that the updater's callbacks can use it outside of any fiber and read the new
  // state right after.
  const change = (changed: Partial<UpdateProgress>): void =>
    Effect.runSync(SubscriptionRef.update(state, (current) => ({ ...current, ...changed })))

  let isPaused = false
  let channel = channelOf(app.version)
  let failuresInRow = 0
  /** What the updater downloads or has downloaded; "deferred" waits for the end of a recording. */
  let download: { readonly status: "none" | "running" | "deferred" | "ready"; version: string } = {
    status: "none",
    version: ""
  }

  // An error that the installer claims belongs to an install and is left to it; others go to the
  // log.
  const onUpdaterError = (error: Error): void => {
    if (!installer.tookError(error)) errors.write(error)
  }

  // The one way for failed checks and failed downloads to end: it shows the error, logs it and
  // plans the next try.
  const fail = (error: UpdateCheckFailed): void => {
    const update = { status: "error", kind: error.kind, message: error.message } as const
    // The flags are kept from before, so a later failure of another kind doesn't wipe out a failed
    // download. It is news only if the request was still "checking", which means that the user had
    // asked.
    const { request, downloadFailed, isFailureNews } = progress()
    change({
      update,
      downloadFailed: downloadFailed || isDownloadFailure(update),
      isFailureNews: isFailureNews || (isDownloadFailure(update) && request === "checking")
    })
    onUpdaterError(error)
    // Waits 1 minute after the first failure, then 2, 4, 8, 16 and 32; the seventh would be 64 and
    // is cut to 60.
    const delayMs = Math.min(FIRST_RETRY_MS * 2 ** failuresInRow, LONGEST_RETRY_MS)
    failuresInRow++
    // During a pause no retry is planned, as the end of the pause brings a check of its own.
    if (!isPaused) retry(Effect.delay(runCheck("automatic"), delayMs))
  }

  const downloaded = (version: string): void => {
    failuresInRow = 0
    // The version is kept for a deferred download too, because setPaused calls this again with it
    // when the recording is over.
    download = { status: isPaused ? "deferred" : "ready", version }
    change({
      update: isPaused ? { status: "deferred-during-recording" } : { status: "ready", version },
      downloadFailed: false,
      isFailureNews: false
    })
  }

  yield* followDownloads(updater, {
    onProgress: (percent) => {
      // Progress can come before the feed's answer has been handled. Marking the download as
      // running here keeps the check from setting the state back to "available".
      download = { status: "running", version: download.version }
      change({ update: { status: "downloading", percent } })
    },
    onDownloaded: downloaded,
    onError: (error) => {
      if (installer.tookError(error)) return
      // Back to "none", or runCheck would refuse the retry that fail plans.
      download = { status: "none", version: "" }
      fail(UpdateCheckFailed.fromDownloadCause(error))
    }
  })

  const check = (reason: "automatic" | "manual") =>
    Effect.gen(function* () {
      errors.checkStarted()
      // The result of a check that nobody asked for is not the answer to an earlier question.
      change({
        update: { status: "checking" },
        request: reason === "manual" ? "checking" : "none"
      })
      const version = yield* askFeed(updater)
      errors.feedAnswered()
      // If a retry started this check, only the fiber that waits for it ends here. The check
      // itself runs in checkInFlight and goes on.
      yield* FiberHandle.clear(pendingRetry)
      if (version === null) {
        failuresInRow = 0
        change({ update: { status: "up-to-date" }, downloadFailed: false, isFailureNews: false })
      } else if (isPaused) {
        // Reached by a manual check during a recording. The download stays at "none", so the check
        // after the pause can still run.
        change({ update: { status: "deferred-during-recording" } })
      } else if (download.status === "none") {
        // Else the download was faster than the answer.
        download = { status: "running", version }
        change({ update: { status: "available" } })
      }
    }).pipe(
      Effect.catch((error) => Effect.sync(() => fail(error))),
      Effect.onInterrupt(() =>
        Effect.sync(() => {
          // A cancelled check would otherwise show as "checking" with nothing left to end it. A
          // status that a download has set meanwhile is kept.
          if (progress().update.status === "checking") change({ update: { status: "idle" } })
        })
      )
    )

  const runCheck = (reason: "automatic" | "manual"): Effect.Effect<void> =>
    Effect.suspend(() => {
      const isHeldBack = isPaused && reason === "automatic"
      // A download that runs, waits or is ready also rules out a check, be it manual or not.
      if (!updater.canUpdate || isHeldBack || download.status !== "none") return Effect.void
      // Whoever comes while a check runs joins it and waits for the same answer, and its reason is
      // not looked at.
      return Effect.andThen(
        FiberHandle.run(checkInFlight, check(reason), { onlyIfMissing: true }),
        FiberHandle.awaitEmpty(checkInFlight)
      )
    })

  const openDownloadPage = Effect.fnUntraced(function* (page: string) {
    const hasOpened = yield* Effect.promise(() => openExternalSafely(app, page))
    change({ request: hasOpened ? "download_opened" : "download_failed" })
  })

  const requestCheck = Effect.gen(function* () {
    if (updater.canUpdate || !updater.downloadPage) {
      const { status } = progress().update
      const isUnderWay = status === "checking" || download.status !== "none"
      // A check that is already under way won't take over the user's reason, so the request
      // becomes "checking" here. Otherwise it is "requested" until check begins and changes it.
      change({ request: isUnderWay ? "checking" : "requested" })
      yield* runCheck("manual")
    } else {
      yield* openDownloadPage(updater.downloadPage)
    }
  })

  const requestCheckFromMenu = Effect.gen(function* () {
    const isSignedIn = getSessionUnsafe() !== null
    if (isSignedIn) yield* revealMainView
    yield* requestCheck
    // Read after requestCheck has waited for the feed, so the notice tells the outcome and not the
    // start.
    const notice = isSignedIn ? null : signedOutNotice(progress().update)
    if (!notice) return
    const box = { ...notice, buttons: [translate("autoUpdater.close")], cancelButton: 0 }
    yield* Effect.promise((signal) => app.showMessageBox(app.focusedWindow, box, signal))
  })

  const setPaused = Effect.fnUntraced(function* (next: boolean) {
    if (!updater.canUpdate || isPaused === next) return
    isPaused = next
    logger.info("Auto-updater", { stage: isPaused ? "paused" : "resumed" })
    updater.setAutoDownload(!isPaused)
    // Cleared in both directions: a new pause within the minute after the last one must not be met
    // by that recheck.
    yield* FiberHandle.clear(postPauseRecheck)
    if (isPaused) {
      yield* FiberHandle.clear(pendingRetry)
      // Interrupting the check puts its status back to "idle". A download that already runs is not
      // stopped here and ends as deferred.
      yield* FiberHandle.clear(checkInFlight)
    } else if (download.status === "deferred") {
      // isPaused is false by now, so the same version is announced as ready.
      downloaded(download.version)
      yield* FiberHandle.clear(pendingRetry)
    } else {
      const recheck = Effect.delay(runCheck("automatic"), POST_PAUSE_RECHECK_DELAY_MS)
      yield* FiberHandle.run(postPauseRecheck, recheck)
    }
  })

  const refreshDesktop = (): void => refreshDesktopAfterUpdate(app)
  const quitAndInstall = Effect.sync(() => {
    // Set before the attempt, so that followers know of the install even if the app quits right
    // away. It is taken back when nothing started.
    change({ request: "installing" })
    const hasStarted = installer.quitAndInstall()
    // An earlier attempt may have ended with somebody calling the quit off.
    if (hasStarted) app.off("will-quit", refreshDesktop).once("will-quit", refreshDesktop)
    else change({ request: "none" })
    return hasStarted
  })

  const setChannel = Effect.fnUntraced(function* (next: UpdateChannel) {
    if (next === channel) return
    channel = next
    const own = channelOf(app.version)
    // Choosing the version's own channel removes the stored choice instead of writing it. Another
    // one is stored together with the own channel, which initialize later hands to chooseChannel.
    yield* next === own ? channelSettings.clear : channelSettings.write(next, own)
    // The old channel's check has to end before the updater switches, or its answer would be shown
    // for the new channel.
    yield* FiberHandle.clear(checkInFlight)
    updater.setChannel(next)
    // Without this, a download from the old channel would make runCheck return at once.
    download = { status: "none", version: "" }
    change({ update: { status: "idle" } })
    yield* runCheck("manual")
  })

  const initialize = Effect.gen(function* () {
    if (!updater.canUpdate) return
    channel = chooseChannel(app.version, {
      channel: yield* channelSettings.read(CHANNEL_KEY),
      channelDefault: yield* channelSettings.read(CHANNEL_DEFAULT_KEY)
    })
    updater.setChannel(channel)
    updater.setAutoDownload(!isPaused)
    prepareUpdater(updater)
    // runCheck waits for its answer and doesn't fail, so the four hours count from the end of one
    // check and an error doesn't stop the series.
    const checks = Effect.repeat(runCheck("automatic"), Schedule.spaced(CHECK_INTERVAL))
    yield* FiberHandle.run(schedule, Effect.delay(checks, FIRST_CHECK_DELAY))
  })

  return UpdatesService.of({
    initialize,
    progress,
    changes: SubscriptionRef.changes(state),
    statusChanges: Stream.changes(
      Stream.map(SubscriptionRef.changes(state), ({ update }) => update.status)
    ),
    canCheck: () => updater.canUpdate || updater.downloadPage !== null,
    runCheck,
    requestCheck,
    requestCheckFromMenu,
    dismissFailure: Effect.sync(() => change({ isFailureNews: false })),
    setPaused,
    quitAndInstall,
    showReleaseNotes: releaseNotesPage
      ? Effect.asVoid(Effect.promise(() => openExternalSafely(app, releaseNotesPage)))
      : null,
    channels: () => ({ own: channelOf(app.version), current: channel }),
    setChannel
  })
})

/** The version that is offered, or null. */
const askFeed = (updater: App["updater"]) =>
  Effect.tryPromise({
    // The signal is aborted when the deadline passes or the check is interrupted, so the updater
    // can give up its request.
    try: (signal) => updater.checkForUpdates(signal),
    catch: (cause) => UpdateCheckFailed.fromCause(cause)
  }).pipe(
    Effect.timeoutOrElse({
      duration: FEED_DEADLINE_MS,
      // The timeout takes the same error type as other failures, so check hands it to fail like
      // them.
      orElse: () => Effect.fail(UpdateCheckFailed.fromCause(new Error("FEED_TIMEOUT")))
    })
  )
