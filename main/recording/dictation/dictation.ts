import { Effect, Layer, Stream } from "effect"
import { join } from "node:path"
import type { Session } from "#desktop-shell"
import { DictationRpcs } from "#shared/desktop/dictation/rpc.ts"
import { globalCommands } from "#shared/desktop/keybindings/index.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { IpcPorts, serveRpcs, Subscription } from "../../base/rpc/index.ts"
import { Settings } from "../../base/settings/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { AlertWindow } from "../../desktop/alerts/index.ts"
import { DictationControls } from "../../desktop/dictation-controls/index.ts"
import { ServerSettings } from "../../desktop/server-settings/index.ts"
import { MainWindow, SMALL_PAGES_ORIGIN, waitForFirstPage } from "../../desktop/shell/index.ts"
import {
  bindingToAccelerator,
  GlobalShortcuts,
  ShortcutListener
} from "../../desktop/shortcuts/index.ts"
import { AuthService, CurrentAccount, runtimeConfig } from "../../service/account/index.ts"
import type { RunningDictation } from "./RunningDictation.ts"

const log = getLogger("dictation")
const { id: commandId } = globalCommands.whisper

/** Lets people speak instead of typing, wherever they are. It opens after the first page. */
export const dictation = (service: Pick<Session, "fetch">) =>
  Layer.unwrap(
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const settings = yield* Settings
      const alerts = yield* AlertWindow
      const { readAccount, resolveAccount } = yield* CurrentAccount
      const { accountChanges, forgetWith, getSessionUnsafe, snapshots } = yield* AuthService
      const { changes: serverSettings } = yield* ServerSettings
      const controls = yield* DictationControls
      const { followFeature } = yield* GlobalShortcuts
      const { events, status, resolvedShortcutsUnsafe } = yield* ShortcutListener
      const { window: mainWindow } = (yield* MainWindow).mainWindowState
      const untilFirstPage = waitForFirstPage(mainWindow)
      let running: RunningDictation | null = null

      async function open(): Promise<RunningDictation> {
        await untilFirstPage()
        const { RunningDictation } = await import("./RunningDictation.ts")
        running = new RunningDictation({
          app,
          mainWindow,
          settings,
          alerts,
          readAccount,
          service: {
            fetch: service.fetch,
            applyExpectedDomain: runtimeConfig.applyResolvedRuntimeDomain
          },
          getSessionVersion: () => {
            const session = getSessionUnsafe()
            return session && String(session.version)
          },
          folder: join(app.paths.userData, "dictations")
        })
        return running
      }
      const opening = open()
      yield* Effect.addFinalizer(() => Effect.sync(() => running?.close()))
      const follow = <Value>(
        stream: Stream.Stream<Value>,
        act: (running: RunningDictation, value: Value) => unknown
      ) =>
        Effect.forkScoped(
          Stream.runForEach(stream, (value) =>
            Effect.promise(async () => {
              try {
                await act(await opening, value)
              } catch (error) {
                // One that fails must not leave the next key press unheard.
                log.error("Dictation could not follow", { error })
              }
            })
          )
        )

      yield* follow(serverSettings, (dictation, settings) =>
        dictation.setAllowed(settings?.desktopWhisperEnabled?.value === true)
      )
      yield* follow(status, ({ service }) => {
        const [binding] = resolvedShortcutsUnsafe()[commandId] ?? []
        service.note({ shortcut: binding ? bindingToAccelerator(binding) : "" })
      })
      yield* follow(
        Stream.filter(events, ({ id }) => id === commandId),
        ({ service }, { _tag }) => service.handleShortcut(_tag)
      )
      const signIns = snapshots.pipe(
        Stream.map(({ status }) => status === "signed_in"),
        Stream.changes,
        Stream.filter((isSignedIn) => isSignedIn)
      )
      // The service may be away: then the app still knows whose dictations it has.
      yield* follow(Stream.merge(signIns, accountChanges), async (dictation) => {
        const account = await resolveAccount()
        if (account) dictation.setIdentity(account.identity)
      })
      yield* forgetWith(Effect.sync(() => running?.setIdentity(null)))

      const whenOpen = <Value>(read: (running: RunningDictation) => Stream.Stream<Value>) =>
        Stream.unwrap(Effect.promise(async () => read(await opening)))
      const isEnabled = whenOpen(({ service }) => service.enabledChanges)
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
        isAllowed: ({ sender }) => running?.overlay.isPage(sender) === true
      })
      return serveRpcs(DictationRpcs).pipe(Layer.provide([handlers, ports]))
    })
  )
