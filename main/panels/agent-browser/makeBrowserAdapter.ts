import { Effect, FiberSet, type Scope } from "effect"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { Downloads } from "../../desktop/downloads/index.ts"
import { LinkOpener, MainWindow, Navigation } from "../../desktop/shell/index.ts"
import { PanelKeys } from "../modules/index.ts"
import { BrowserAccount } from "./BrowserAccount.ts"
import { createBrowserViewAdapter } from "./view/createBrowserViewAdapter.ts"

const { newTab, closeTab, reopenClosedTab, nextTab, previousTab } = appCommands
const tabCommands: ReadonlySet<string> = new Set(
  [newTab, closeTab, reopenClosedTab, nextTab, previousTab].map(({ id }) => id)
)

/** What the browser needs of the app. */
export type BrowserServices = Exclude<Effect.Services<typeof makeBrowserAdapter>, Scope.Scope>

/** The browser of whoever is signed in, over the main window. */
export const makeBrowserAdapter = Effect.gen(function* () {
  const app = yield* DesktopApp
  const { window } = (yield* MainWindow).mainWindowState
  const { requestOpenLink } = yield* LinkOpener
  const { runRendererCommand } = yield* Navigation
  const { save, tellRefused } = yield* Downloads
  const { press } = yield* PanelKeys
  const { isKnown, profileName } = yield* BrowserAccount
  const run = yield* FiberSet.makeRuntime()
  yield* isKnown
  return createBrowserViewAdapter({
    app,
    window,
    profileName,
    openExternal: (url, { sourceUrl, signal }) =>
      Effect.runPromise(requestOpenLink(url, sourceUrl), { signal }),
    // The panels are told which of them was meant: the view has the focus, and none of theirs.
    runCommand(commandId, instanceId) {
      if (tabCommands.has(commandId)) press({ instanceId, commandId })
      else run(runRendererCommand(commandId))
    },
    keepDownload: save,
    tellRefusedDownload: tellRefused
  })
})
