/*
 * Answers the main window's question for the bound keys, and sends them unasked at each status the
 * listener tells. The status itself isn't looked at: it is the signal to read the keys anew.
 */
import { Effect, Layer, Stream } from "effect"
import { ShortcutChannels } from "#shared/desktop/keybindings/channels.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { MainWindow } from "../../shell/index.ts"
import { ShortcutListener } from "./ShortcutListener.ts"

/** Tells the main window which shortcuts are in force, when it asks and after each change. */
export const pushResolvedShortcuts = Layer.effectDiscard(
  Effect.gen(function* () {
    const { channels } = yield* DesktopApp
    const { mainWindowState } = yield* MainWindow
    const { resolvedShortcutsUnsafe, status } = yield* ShortcutListener

    yield* Effect.acquireRelease(
      Effect.sync(() =>
        channels.handle(ShortcutChannels.GET_RESOLVED_SHORTCUTS, resolvedShortcutsUnsafe)
      ),
      (stop) => Effect.sync(stop)
    )
    // Without a window nothing is sent, and it can ask later through the handler. Failures are
    // logged here, as they would otherwise end the loop over the status.
    const push = Effect.sync(() => {
      const frame = mainWindowState.getWebContents()?.mainFrame
      frame?.post(ShortcutChannels.RESOLVED_SHORTCUTS_UPDATE, resolvedShortcutsUnsafe())
    }).pipe(
      Effect.catchCause((cause) =>
        Effect.logError("Failed to push the registered shortcuts", cause)
      )
    )
    yield* status.pipe(
      Stream.runForEach(() => push),
      Effect.forkScoped({ startImmediately: true })
    )
  })
)
