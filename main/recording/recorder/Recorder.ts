/*
 * Offers the recorder as an Effect service and ties it to the rest of the app. `MeetingRecorder`
 * is loaded and opened after the first page. Until then `current` gives null, and callers can wait
 * for `opening`. Its events go through `tell` into the hub `told`, and from there to `changes`,
 * which sets the app's recording state and pauses updates. In the other direction, availability,
 * the user's switches, the shortcut and the account are followed as streams and lead to calls on
 * the recorder.
 */
import { Context, Effect, Layer, PubSub, Stream } from "effect"
import { connectToPrivateHost, type PrivateHost, type Session } from "#desktop-shell"
import { globalCommands } from "#shared/desktop/keybindings/index.ts"
import { RecordingChannels } from "#shared/desktop/recording/channels.ts"
import type { RecordingEvent } from "#shared/desktop/recording/rpc.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { Settings } from "../../base/settings/index.ts"
import { AlertWindow } from "../../desktop/alerts/index.ts"
import { RecordingControls } from "../../desktop/recording-controls/index.ts"
import { ServerSettings } from "../../desktop/server-settings/index.ts"
import {
  appState,
  limitToMainView,
  LinkOpener,
  MainWindow,
  Navigation
} from "../../desktop/shell/index.ts"
import { GlobalShortcuts, ShortcutListener } from "../../desktop/shortcuts/index.ts"
import { UpdatesService } from "../../desktop/updates/index.ts"
import {
  AuthService,
  createWsHandshakes,
  CurrentAccount,
  isOnboarded,
  runtimeConfig
} from "../../service/account/index.ts"
import { openAfterFirstPage } from "../opening/index.ts"
import type { AudioClip } from "../unsaved-meetings/index.ts"
import type { MeetingRecorder } from "./MeetingRecorder.ts"
import { offerControls } from "./offerControls.ts"

/** What the service said last. */
const IS_AVAILABLE_KEY = "isRecordingAvailable"

export interface RecorderOptions {
  /** Reaches the service for whoever is signed in. */
  readonly service: Pick<Session, "fetch">
  readonly privateHosts: readonly PrivateHost[]
}

/** The recorder of meetings. It opens after the first page, and all that is asked of it before waits. */
export class Recorder extends Context.Service<
  Recorder,
  {
    readonly whenOpen: () => Promise<MeetingRecorder>
    /** Null before it is open. */
    readonly current: () => MeetingRecorder | null
    readonly changes: Stream.Stream<RecordingEvent>
  }
>()("recording/Recorder") {
  static readonly layer = (options: RecorderOptions) =>
    Layer.effect(Recorder, openRecorder(options))
}

const openRecorder = Effect.fnUntraced(function* ({ service, privateHosts }: RecorderOptions) {
  const app = yield* DesktopApp
  const settings = yield* Settings
  const alerts = yield* AlertWindow
  const { readAccount, resolveAccount } = yield* CurrentAccount
  const { getSessionUnsafe } = yield* AuthService
  const { changes: serverSettings } = yield* ServerSettings
  const controls = yield* RecordingControls
  const { requestOpenLink } = yield* LinkOpener
  const { navigateToPath } = yield* Navigation
  const { followFeature } = yield* GlobalShortcuts
  const { events: shortcuts } = yield* ShortcutListener
  const { window } = (yield* MainWindow).mainWindowState
  // Unbounded, so the recorder can publish from plain code without waiting for a slow subscriber.
  // Whoever subscribes gets only what comes later. The state before that is in `getCurrentEvents`.
  const told = yield* PubSub.unbounded<RecordingEvent>()
  const getSessionVersion = (): string | null => {
    const session = getSessionUnsafe()
    return session && String(session.version)
  }
  const late = yield* openAfterFirstPage(async () => {
    // At the top this module is imported as a type only. Importing its code there would load it
    // and all it needs before the first page.
    const { MeetingRecorder } = await import("./MeetingRecorder.ts")
    return MeetingRecorder.open({
      app,
      settings,
      alerts,
      service: {
        fetch: service.fetch,
        applyExpectedDomain: runtimeConfig.applyResolvedRuntimeDomain
      },
      readAccount,
      getSessionVersion,
      buildHandshake: createWsHandshakes({
        cookies: app.session.cookies,
        privateHosts,
        connectToPrivateHost
      }),
      isOnboarded: () => isOnboarded(settings),
      openLink: (url) => Effect.runPromise(requestOpenLink(url, null)),
      openPath: (path) => void Effect.runFork(navigateToPath(path)),
      tell: (event) => void PubSub.publishUnsafe(told, event)
    })
  })
  const { opening, current, follow } = late

  const { setPaused: setUpdatesPaused } = yield* UpdatesService
  const changes = Stream.fromPubSub(told)
  yield* Effect.forkScoped(
    Stream.runForEach(changes, () => {
      // What the event says doesn't matter: each one is only a cue to look at the session again. A
      // change of save states may therefore set the same value twice. Before the recorder is open
      // this is false.
      const isRecording = current()?.session.isActive() === true
      appState.setRecording(isRecording)
      return setUpdatesPaused(isRecording)
    })
  )
  // The handler is there before the recorder is: a clip that comes early waits for `opening`. It
  // is removed when the scope closes.
  yield* Effect.acquireRelease(
    Effect.sync(() =>
      limitToMainView(app, window).handle(
        RecordingChannels.TRANSCRIBE_AUDIO,
        async (_event, clip) => (await opening).service.transcribe(clip as AudioClip)
      )
    ),
    (stop) => Effect.sync(stop)
  )

  // Who was signed out in a meeting still has to be able to end its recording, and to hear why none begins.
  const answers = Stream.filter(serverSettings, (known) => known !== null)
  // A meeting begins also while the service can't be asked.
  const isAvailable = Stream.succeed(settings.getSetting(IS_AVAILABLE_KEY) === true).pipe(
    Stream.concat(
      Stream.map(answers, ({ desktopRecordingEnabled }) => desktopRecordingEnabled?.value === true)
    ),
    Stream.changes
  )
  // The first value comes from the settings themselves and needn't be written back. Repeated
  // values are dropped before: with true stored and the answers true, true, false, the stream
  // gives true and false, and only false is written.
  yield* Effect.forkScoped(
    Stream.runForEach(Stream.drop(isAvailable, 1), (isOn) =>
      Effect.sync(() => settings.setSetting(IS_AVAILABLE_KEY, isOn))
    )
  )
  yield* followFeature(globalCommands.recording.id, isAvailable)
  yield* follow(isAvailable, (recorder, isOn) => recorder.setEnabled(isOn))
  // The value is ignored, because `followSwitches` reads the switches from the settings itself.
  yield* follow(controls.switches, (recorder) => recorder.prompts.followSwitches())
  yield* controls.register(offerControls({ opening, events: changes, isAvailable }))
  // The stream also carries other shortcuts and other events than a press, which must not toggle
  // anything.
  const pressed = Stream.filter(
    shortcuts,
    ({ _tag, id }) => _tag === "Pressed" && id === globalCommands.recording.id
  )
  yield* follow(pressed, async (recorder) => {
    // Right after the start it may not be known yet who is signed in.
    const version = getSessionVersion()
    // The version is read before the wait and compared after it. An account resolved under version
    // "4" is dropped if the session is at "5" by then, or if an identity has been set meanwhile.
    if (!recorder.saving.identity && version !== null) {
      const account = await resolveAccount()
      // Somebody else may be there meanwhile, or nobody.
      const isStillUnknown = !recorder.saving.identity && getSessionVersion() === version
      if (account && isStillUnknown) recorder.setActiveIdentity(account.identity, version)
    }
    // The press counts also when no account was found. Whether a recording may begin then is for
    // the session to say.
    await recorder.toggleRecording("shortcut")
  })

  // When nobody is signed in, the version is null as well, so an old version can't arrive without
  // its identity.
  yield* late.followAccount((recorder, identity) =>
    recorder.setActiveIdentity(identity, identity && getSessionVersion())
  )

  return Recorder.of({
    // Each caller gets the same promise, so asking often opens the recorder only once.
    whenOpen: () => opening,
    current,
    changes
  })
})
