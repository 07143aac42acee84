/*
 * Keeps the main window's page alive by turning its failure events into delayed reloads and, when
 * these do not help, into a question to the user. Events start named timers; a timer that runs out
 * starts its work in a fiber of its own, and the work either loads the page or asks. Counters
 * decide between the two, and an open question holds back reloads until it is answered or called
 * off. A page that hangs or keeps dying also loses its remembered place, so that the next load
 * starts elsewhere. All fibers and listeners belong to the scope of the layer.
 */
import { Context, Effect, FiberMap, FiberSet, Layer } from "effect"
import { ERR_ABORTED, type LoadError, type Page } from "#desktop-shell"
import { DesktopApp, listen } from "../../../base/app/index.ts"
import { Settings } from "../../../base/settings/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { readDesktopRoute } from "../app-origin/desktopApp.ts"
import { AppRestart } from "../lifecycle/AppRestart.ts"
import { appState } from "../lifecycle/AppState.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { forgetLastPlace } from "../navigation/forgetLastPlace.ts"
import { getBundledMainViewURL } from "../navigation/getBundledMainViewURL.ts"
import { askWindowHang } from "./askWindowHang.ts"
import { askWindowRecovery, type RecoveryChoice } from "./askWindowRecovery.ts"
import { chooseRetry } from "./chooseRetry.ts"
import { isCriticalSubresource } from "./isCriticalSubresource.ts"
import { startMainViewHealthCheck } from "./startMainViewHealthCheck.ts"

const logger = getLogger("main-view")

const MAIN_VIEW_RETRY_DELAY_MS = 500
/**
 * Three reloads are tried for missing files; the fourth wave of failures asks the user.
 */
const MAX_SUBRESOURCE_RETRIES = 3
/** Files fail together, and one reload brings them all. */
const SUBRESOURCE_RELOAD_DEBOUNCE_MS = 1000
/** A page that dies more often is not helped by loading it again. */
const MAX_RENDERER_LOSSES = 3
/**
 * The page has this long to answer again before its place is forgotten and the user is asked.
 */
const HANG_GRACE_MS = 5000
const HANG_END_MS = 1000

/** What waits for its time. There is one of each at most. */
type Timer = "retry" | "subresourceReload" | "hangGrace" | "hangEnd"
/**
 * Either is asked only while neither is open, so the user never faces two boxes.
 */
type Question = "recovery" | "hang"

/**
 * The page of the main window, kept alive: whatever takes it away, it loads again or asks. This goes on
 * without a network, since all that the page needs to load comes from this process.
 */
export class MainView extends Context.Service<
  MainView,
  {
    /** Loads the page anew, where it is. */
    readonly reloadMainView: Effect.Effect<void>
  }
>()("shell/MainView") {
  static readonly layer = Layer.effect(
    MainView,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const settings = yield* Settings
      const { restartApp } = yield* AppRestart
      const { mainWindowState } = yield* MainWindow
      const { window } = mainWindowState
      const { page } = window
      // Running a timer under a name that is in use ends the earlier one, and clearing the map
      // cancels whatever still waits.
      const timers = yield* FiberMap.make<Timer>()
      const questions = yield* FiberMap.make<Question>()
      // The listeners are plain callbacks, so they need this to start effects. The fibers end with
      // the layer's scope.
      const run = yield* FiberSet.makeRuntime()
      // Retries since the last deliberate reload or healthy check. The two counts below last
      // longer: only the user's "retry" sets them back.
      let retryCount = 0
      let subresourceRetryCount = 0
      let renderGoneCount = 0
      /** Whatever hangs or kills the page there would do so again. */
      let isPlaceBad = false
      /** Set while the page hangs: whoever ends the app now must not find the same page at the next start. */
      let rememberHungPlace: (() => void) | null = null

      // The undo is dropped first, so a late "responsive" has nothing to restore. The place is
      // forgotten here as well, since a page may be lost without having hung.
      const leavePlace = (): void => {
        isPlaceBad = true
        rememberHungPlace = null
        forgetLastPlace(settings)
      }
      const returnToPlace = Effect.sync(() => {
        rememberHungPlace?.()
        rememberHungPlace = null
      })

      const isAskingAbout = (question: Question) => FiberMap.hasUnsafe(questions, question)
      const isAsking = (): boolean => isAskingAbout("recovery") || isAskingAbout("hang")
      /** On its own, since it may end the timer or the question that it follows from. */
      const runAlone = (effect: Effect.Effect<void>) => Effect.sync(() => void run(effect))
      // Only the waiting belongs to the timer. Once the delay is over the work runs apart, so it
      // may clear all timers without ending itself.
      const after = (timer: Timer, delayMs: number, effect: Effect.Effect<void>) =>
        FiberMap.run(timers, timer, Effect.andThen(Effect.sleep(delayMs), runAlone(effect)))

      const load = Effect.fnUntraced(function* (
        name: "Reload" | "Retry",
        fields?: { readonly attempt: number }
      ) {
        if (page.isDestroyed()) return
        // A bad place is skipped for one load only: the flag is cleared at once, and the next load
        // trusts the page's address again. Without a usable address the start address is taken.
        const place = isPlaceBad ? null : readDesktopRoute(page.getURL())
        isPlaceBad = false
        const url = place?.href ?? getBundledMainViewURL(settings)
        if (name === "Reload") logger.info("Reloading main view", { url })
        yield* loadPage(page, url, name, fields)
      })

      const reloadMainView = Effect.gen(function* () {
        // While a question is open its answer decides. Whoever wants to reload after an answer
        // must therefore have removed the question first.
        if (isAsking()) return
        // Waiting retries and reloads are overtaken by this load, and would otherwise load the
        // page a second time.
        yield* FiberMap.clear(timers)
        retryCount = 0
        yield* load("Reload")
      })

      const recover: Record<RecoveryChoice, Effect.Effect<void>> = {
        retry: Effect.gen(function* () {
          // The user's wish grants a full new set of attempts. Without this the very next lost
          // process would ask again.
          subresourceRetryCount = 0
          renderGoneCount = 0
          yield* reloadMainView
        }),
        restart: restartApp,
        quit: Effect.sync(() => app.quit())
      }

      /** Shows a question, unless it is called off, and does what follows from the answer. */
      const ask = <Choice extends string>(
        question: Question,
        show: (signal: AbortSignal) => Promise<Choice>,
        follow: {
          answer: (choice: Choice) => Effect.Effect<void>
          failure: (error: unknown) => void
        }
      ) =>
        Effect.tryPromise(show).pipe(
          Effect.matchEffect({
            // Removing the question interrupts the fiber that asked, so the removal and what
            // follows run in another one. The removal comes first, because `reloadMainView` does
            // nothing while a question is open.
            onSuccess: (choice) =>
              runAlone(Effect.andThen(FiberMap.remove(questions, question), follow.answer(choice))),
            // The question is still listed while this runs, and leaves the map when its fiber
            // ends.
            onFailure: ({ cause }) => Effect.sync(() => follow.failure(cause))
          }),
          (asking) => FiberMap.run(questions, question, asking)
        )

      const requestRecovery = Effect.gen(function* () {
        if (isAsking() || appState.isQuitting()) return
        // No reload may happen behind the box while the user decides.
        yield* FiberMap.clear(timers)
        yield* ask("recovery", (signal) => askWindowRecovery(app, window, signal), {
          answer: (choice) => {
            logger.info("Main view recovery chosen", { choice })
            return recover[choice]
          },
          failure: (error) => {
            logger.error("Failed to ask how to recover the main view", { error })
            // No window can be shown any more, not even a question: the desktop has gone.
            appState.markSessionEnding()
            app.quit()
          }
        })
      })

      const scheduleMainViewRetry = Effect.fnUntraced(function* (baseDelayMs: number) {
        if (isAsking()) return
        // A failure of the whole page outweighs a pending reload for single files, and a new retry
        // replaces the one that waits.
        yield* FiberMap.clear(timers)
        // With a base of 500 ms, a count of 0 gives attempt 1 after 500 ms and a count of 3 gives
        // attempt 4 after 4000 ms. A count of 6 is "exhausted".
        const retry = chooseRetry(retryCount, baseDelayMs)
        if (retry === "exhausted") {
          logger.error("Main view retries exhausted, recovery needed", { retryCount })
          yield* requestRecovery
          return
        }
        logger.debug("Scheduling main view retry", retry)
        // The count goes up when the retry is planned, not when it has failed, so the next failure
        // already waits longer.
        retryCount = retry.attempt
        yield* after("retry", retry.delayMs, load("Retry", { attempt: retry.attempt }))
      })

      const reloadForSubresources = Effect.gen(function* () {
        // Counted per reload, not per file: many files that fail within one delay use up one
        // attempt.
        subresourceRetryCount++
        if (subresourceRetryCount > MAX_SUBRESOURCE_RETRIES) {
          logger.error("Subresource retries exhausted, recovery needed", {
            retryCount: subresourceRetryCount
          })
          yield* requestRecovery
          return
        }
        logger.error("Reloading due to critical subresource failures", {
          attempt: subresourceRetryCount
        })
        yield* reloadMainView
      })

      const askAboutHang = Effect.gen(function* () {
        if (page.isDestroyed() || appState.isQuitting()) return
        // The place is forgotten even if no box can be shown. An undo from an earlier report is
        // kept, since by then there is nothing left to remember.
        rememberHungPlace ??= forgetLastPlace(settings)
        if (isAsking() || mainWindowState.isOutOfSight()) return
        logger.warn("Main view still unresponsive after grace period, asking")
        yield* FiberMap.clear(timers)
        yield* ask("hang", (signal) => askWindowHang(app, window, signal), {
          answer: (choice) => {
            logger.info("Main view hang recovery chosen", { choice })
            // Waiting leaves the undo in place, so the remembered place still returns if the page
            // answers later.
            if (choice !== "reload") return Effect.void
            leavePlace()
            // The loss of its process then brings the page back.
            return Effect.promise(() => page.kill())
          },
          failure: (error) => {
            logger.error("Failed to ask how to recover the frozen main view", { error })
          }
        })
      })

      const replaceLostPage = Effect.gen(function* () {
        if (appState.isQuitting() || isAskingAbout("recovery")) return
        renderGoneCount++
        // The first two losses load the same place again and the third goes elsewhere. A page that
        // dies while it hangs leaves its place at the first loss.
        if (rememberHungPlace || renderGoneCount >= MAX_RENDERER_LOSSES) leavePlace()
        // The box about the hang has lost its subject, and while listed it would hold back the
        // reload or the question below.
        yield* FiberMap.remove(questions, "hang")
        yield* renderGoneCount > MAX_RENDERER_LOSSES ? requestRecovery : reloadMainView
      })

      yield* listen(page, "did-fail-load", (errorCode, errorDescription, validatedURL, isMain) => {
        // Aborted loads are skipped because a later load has taken their place; retrying would
        // fight with it.
        if (!isMain || errorCode === ERR_ABORTED) return
        logger.error("Main view failed to load", { errorCode, errorDescription, validatedURL })
        run(scheduleMainViewRetry(MAIN_VIEW_RETRY_DELAY_MS))
      })
      yield* listen(page.session, "request-failed", ({ pageId, url, error }) => {
        if (pageId !== page.id || error === "net::ERR_ABORTED" || !isCriticalSubresource(url)) {
          return
        }
        logger.error("Critical subresource failed to load", { url, error })
        // The first failure sets the time and later ones do not push it back: with failures at 0,
        // 300 and 900 ms the reload comes at 1000 ms.
        if (isAsking() || FiberMap.hasUnsafe(timers, "subresourceReload")) return
        run(after("subresourceReload", SUBRESOURCE_RELOAD_DEBOUNCE_MS, reloadForSubresources))
      })
      yield* listen(page, "render-process-gone", (details) => {
        logger.error("Main view lost its process", { ...details })
        run(replaceLostPage)
      })
      yield* listen(page, "unresponsive", () => {
        // Another report during the grace period starts the five seconds anew.
        run(after("hangGrace", HANG_GRACE_MS, askAboutHang))
      })
      yield* listen(page, "responsive", () => {
        // A page that dies is told to answer, just before it is told to be gone.
        run(after("hangEnd", HANG_END_MS, returnToPlace))
        run(FiberMap.remove(timers, "hangGrace"))
        // Ending the fiber aborts the signal given to the box, which calls the question off.
        run(FiberMap.remove(questions, "hang"))
      })
      yield* startMainViewHealthCheck(mainWindowState, {
        reloadMainView,
        // A check now would judge a page that is still loading or about to be loaded, and would
        // reload it needlessly.
        isRetrying: () => isAsking() || page.isLoading() || FiberMap.hasUnsafe(timers, "retry"),
        // Only failed loads are forgiven here. A page may look healthy and still lose its process
        // or its files again and again, so those counts stay.
        onHealthy: () => {
          retryCount = 0
        }
      })
      return MainView.of({ reloadMainView })
    })
  )
}

/** Never fails: the page tells by itself that it has not loaded. */
const loadPage = (page: Page, url: string, name: "Reload" | "Retry", fields?: object) =>
  Effect.tryPromise({
    try: () => page.load(url),
    catch: (error) => error as LoadError
  }).pipe(
    Effect.match({
      onSuccess: () => logger.debug(`${name} loadURL resolved`, { ...fields, url }),
      onFailure: (error) => {
        if (error.code === ERR_ABORTED) logger.debug(`${name} replaced by a later load`, { url })
        else logger.error(`${name} loadURL rejected`, { ...fields, error })
      }
    })
  )
