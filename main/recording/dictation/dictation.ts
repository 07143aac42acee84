/*
 * Wires dictation into the desktop app as a layer. The heavy part is loaded and built after the
 * first page; until then, commands and streams wait for it, while power events pass without
 * effect. Once it is open, server settings, shortcut status, shortcut events and the account are
 * fed into it. In the other direction, its enabled state drives the global shortcut, its offers go
 * to the controls, and its snapshots go to the overlay's page over RPC.
 */
import { Effect, Layer, Stream } from "effect"
import { join } from "node:path"
import type { Session } from "#desktop-shell"
import { DictationRpcs } from "#shared/desktop/dictation/rpc.ts"
import { globalCommands } from "#shared/desktop/keybindings/index.ts"
import { DesktopApp, listen } from "../../base/app/index.ts"
import { IpcPorts, serveRpcs, Subscription } from "../../base/rpc/index.ts"
import { Settings } from "../../base/settings/index.ts"
import { AlertWindow } from "../../desktop/alerts/index.ts"
import { DictationControls } from "../../desktop/dictation-controls/index.ts"
import { ServerSettings } from "../../desktop/server-settings/index.ts"
import { MainWindow, SMALL_PAGES_ORIGIN } from "../../desktop/shell/index.ts"
import {
  bindingToAccelerator,
  GlobalShortcuts,
  ShortcutListener
} from "../../desktop/shortcuts/index.ts"
import { AuthService, CurrentAccount, runtimeConfig } from "../../service/account/index.ts"
import { openAfterFirstPage } from "../opening/index.ts"
import type { RunningDictation } from "./RunningDictation.ts"

const { id: commandId } = globalCommands.whisper

/** Lets people speak instead of typing, wherever they are. It opens after the first page. */
export const dictation = (service: Pick<Session, "fetch">) =>
  Layer.unwrap(
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const settings = yield* Settings
      const alerts = yield* AlertWindow
      const { readAccount } = yield* CurrentAccount
      const { getSessionUnsafe } = yield* AuthService
      const { changes: serverSettings } = yield* ServerSettings
      const controls = yield* DictationControls
      const { followFeature } = yield* GlobalShortcuts
      const { events, status, resolvedShortcutsUnsafe } = yield* ShortcutListener
      const { window: mainWindow } = (yield* MainWindow).mainWindowState
      // The import is dynamic, and the one at the top of the file is for the type alone, so the
      // module isn't loaded before this callback runs.
      const late = yield* openAfterFirstPage(async () => {
        const { RunningDictation } = await import("./RunningDictation.ts")
        return new RunningDictation({
          app,
          mainWindow,
          settings,
          alerts,
          readAccount,
          service: {
            fetch: service.fetch,
            applyExpectedDomain: runtimeConfig.applyResolvedRuntimeDomain
          },
          // Read at each call instead of once, so that a session renewed later is seen. Null
          // stands for no session.
          getSessionVersion: () => {
            const session = getSessionUnsafe()
            return session && String(session.version)
          },
          folder: join(app.paths.userData, "dictations")
        })
      })
      const { opening, follow } = late

      // Permission needs an explicit true: absent settings or an absent value count as a refusal.
      yield* follow(serverSettings, (dictation, settings) =>
        dictation.setAllowed(settings?.desktopWhisperEnabled?.value === true)
      )
      // Takes the first binding alone, even if the command has several. With none, the shortcut is
      // the empty string.
      yield* follow(status, ({ service }) => {
        const [binding] = resolvedShortcutsUnsafe()[commandId] ?? []
        service.note({ shortcut: binding ? bindingToAccelerator(binding) : "" })
      })
      // The listener reports events of other shortcuts too; without the filter they would be
      // handled as dictation.
      yield* follow(
        Stream.filter(events, ({ id }) => id === commandId),
        ({ service }, { _tag, heldMs }) => service.handleShortcut(_tag, heldMs)
      )
      // These three look at what is open at that moment and don't wait. A lock that happens before
      // the opening is therefore not replayed afterwards.
      yield* listen(app.power, "suspend", () => late.current()?.service.leave())
      yield* listen(app.power, "lock", () => late.current()?.service.setLocked(true))
      yield* listen(app.power, "unlock", () => late.current()?.service.setLocked(false))
      yield* late.followAccount((dictation, identity) => dictation.setIdentity(identity))

      // Makes a stream that can be handed out at once, and that starts to read from the running
      // dictation when the opening has finished.
      const whenOpen = <Value>(read: (running: RunningDictation) => Stream.Stream<Value>) =>
        Stream.unwrap(Effect.promise(async () => read(await opening)))
      const isEnabled = whenOpen(({ service }) => service.enabledChanges)
      // The leading false gives the feature a value straight away. Without it, nothing would be
      // known until the opening is done, as isEnabled has to wait for that.
      yield* followFeature(commandId, Stream.concat(Stream.succeed(false), isEnabled))
      yield* controls.register(whenOpen(({ service }) => service.offers))

      const handlers = DictationRpcs.toLayer({
        "dictation.snapshot": () =>
          Subscription.fromValues(whenOpen(({ service }) => service.changes)),
        "dictation.send": ({ command }) =>
          Effect.promise(async () => (await opening).service.handle(command))
      })
      const ports = IpcPorts.layer({
        app,
        origins: [SMALL_PAGES_ORIGIN],
        // Beyond the origin, the sender must be the overlay's own page. Before the opening there
        // is no overlay, the comparison is with undefined, and each sender is turned down.
        isAllowed: ({ sender }) => late.current()?.overlay.isPage(sender) === true
      })
      return serveRpcs(DictationRpcs).pipe(Layer.provide([handlers, ports]))
    })
  )
