/*
 * Turns another start of the app into a revealed main window and, when its arguments hold a link,
 * into a handled deep link. A launch first passes the deduplicator, and its answer then runs in a
 * fiber that belongs to the layer's scope.
 */
import { Context, Effect, FiberSet, Layer } from "effect"
import { getLogger, logFailure } from "../../../base/telemetry/index.ts"
import { DeepLinks } from "../deep-links/DeepLinks.ts"
import { MainWindow } from "../main-window/MainWindow.ts"
import type { SecondLaunch } from "./collectSecondLaunches.ts"
import { createLaunchDeduplicator } from "./createLaunchDeduplicator.ts"
import { getURLFromArgv } from "./getURLFromArgv.ts"

const logger = getLogger("launches")

/** What a start of the app does while the app runs: it shows the window and hands over its link. */
export class SecondLaunches extends Context.Service<
  SecondLaunches,
  { readonly follow: (launch: SecondLaunch) => void }
>()("shell/SecondLaunches") {
  static readonly layer = Layer.effect(
    SecondLaunches,
    Effect.gen(function* () {
      const { revealMainWindowAcrossSpaces, mainWindowState } = yield* MainWindow
      const { handleURL } = yield* DeepLinks
      const run = yield* FiberSet.makeRuntime()
      // Made once per service because it holds the ids seen so far; a new one for each launch
      // would let every retry through.
      const isNewLaunch = createLaunchDeduplicator()

      const answer = Effect.fnUntraced(function* (url: string | null) {
        yield* revealMainWindowAcrossSpaces
        mainWindowState.getMainWindow()?.focusForeground()
        if (url === null) return
        logger.debug("Handling protocol URL from second instance")
        yield* handleURL(url)
      })

      return SecondLaunches.of({
        follow: ({ argv, additionalData }) => {
          if (!isNewLaunch(additionalData)) return
          logger.debug("Second instance detected")
          // The caller is a plain callback that awaits nothing, so a failure has to be logged
          // within the fiber.
          run(
            answer(getURLFromArgv(argv)).pipe(
              logFailure(logger, "A second launch could not be followed")
            )
          )
        }
      })
    })
  )
}
