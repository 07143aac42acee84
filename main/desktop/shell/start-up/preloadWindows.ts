/*
 * Loads the main view in a fiber that belongs to the layer's scope, so building the layer does not
 * wait for the page, and closing the scope interrupts the fiber. The window's first showing and
 * the initial link hang on the page's load event, while the result of the load call only goes to
 * the timeline or the log.
 */
import { Effect, FiberSet, Layer } from "effect"
import { ERR_ABORTED, type LoadError } from "#desktop-shell"
import { Settings } from "../../../base/settings/index.ts"
import { getLogger, startupTimeline } from "../../../base/telemetry/index.ts"
import { DeepLinks } from "../deep-links/DeepLinks.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import { getBundledMainViewURL } from "../navigation/getBundledMainViewURL.ts"
import { handleInitialMainWindowLoad, type InitialLoad } from "./handleInitialMainWindowLoad.ts"

const logger = getLogger("start-up")

type FirstView = Omit<InitialLoad, "mainWindow">

/** Loads the main view as soon as the services stand that it needs. */
export const preloadWindows = (firstView: FirstView) =>
  Layer.effectDiscard(Effect.forkScoped(loadMainView(firstView)))

/** A failure ends nothing: the main view's own recovery goes on with it. */
const loadMainView = Effect.fnUntraced(function* (firstView: FirstView) {
  const settings = yield* Settings
  const { handleURL } = yield* DeepLinks
  const { window } = (yield* MainWindow).mainWindowState
  // The page's listener runs outside any fiber; this starts handleURL from there and ties it to
  // the same scope.
  const run = yield* FiberSet.makeRuntime()

  logger.info("Preloading windows")
  // Registered before the load begins, so the event cannot be missed, and only once, so a later
  // reload does not open the initial link again.
  window.page.once("did-finish-load", () => {
    handleInitialMainWindowLoad(
      { mainWindow: window, ...firstView },
      {
        markWindowShown: () => startupTimeline.markWindowShown(),
        handleURL: (url) => void run(handleURL(url))
      }
    )
  })
  yield* Effect.tryPromise({
    try: () => window.page.load(getBundledMainViewURL(settings)),
    catch: (error) => error as LoadError
  }).pipe(
    Effect.match({
      onSuccess: () => startupTimeline.markWebViewLoaded(),
      onFailure: (error) => {
        const isExpected = window.isDestroyed() || error.code === ERR_ABORTED
        logger[isExpected ? "warn" : "error"]("The main view did not load at start", { error })
      }
    })
  )
  // Also reached after a failed load, since the match above turns the failure into a plain result.
  logger.info("Windows preloaded")
})
