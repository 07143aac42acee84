/*
 * Builds a `CodeHost` as an Effect service and ties it to sign-in, server settings, the window and
 * the app's quitting. Requests come in through the endpoint, which gets its backend from the host,
 * and the host's notifications flow back out to the session announcements. Streams of accounts and
 * settings drive the host from the other side, in fibers that end with the scope. The host, the
 * endpoint and the default project reach each other through closures, so none of these may be
 * called until all of them are built.
 */
import { Context, Effect, Layer, Option, Stream, SubscriptionRef } from "effect"
import type { App, Session } from "#desktop-shell"
import { oskaAppServerLaunchCommandStore } from "#shared/desktop/code-settings/launchCommand.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import { Settings } from "../../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../../base/telemetry/index.ts"
import {
  forgetUnseenCodeSessions,
  registerMarkCodeSessionSeen
} from "../../../desktop/notifications/index.ts"
import {
  isLocalCodeExternalMonitoringAllowed,
  ServerSettings
} from "../../../desktop/server-settings/index.ts"
import {
  AppRestart,
  appState,
  MainWindow,
  sessionIdFromUrl,
  waitForFirstPage
} from "../../../desktop/shell/index.ts"
import { AuthService, CurrentAccount, runtimeConfig } from "../../../service/account/index.ts"
import { CodeCloudReachability } from "../../../service/code-cloud-cache/index.ts"
import { Diagnostics } from "../../../work/diagnostics/index.ts"
import { LoginShell } from "../../../work/login-shell/index.ts"
import { makeAccountCredentials, readRuntimeCommand } from "../../agent-runtime/index.ts"
import type { AttachmentStore } from "../attachments/AttachmentStore.ts"
import { unansweredProjects } from "../cloud-projects/unansweredProjects.ts"
import { createCodeEndpoint } from "../endpoint/createCodeEndpoint.ts"
import { sweepAttachmentCache } from "../endpoint/sweepAttachmentCache.ts"
import { localCodeUnavailable } from "../errors/refusals.ts"
import { deleteStoredSessions } from "../local/retirement/storedSessions.ts"
import type { SessionModules } from "../routes/SessionModules.ts"
import { announceSessions } from "./announceSessions.ts"
import { askAboutRunningTasks } from "./askAboutRunningTasks.ts"
import { cloudSessionChanges } from "./cloudSessionChanges.ts"
import { CodeHost } from "./CodeHost.ts"
import { CodeSettings } from "./CodeSettings.ts"
import { CodingDiagnostics } from "./CodingDiagnostics.ts"
import { followCloudSessions } from "./followCloudSessions.ts"
import { installCoding, type InstalledCoding } from "./installedCoding.ts"
import { keepAwakeWhileWorking } from "./keepAwakeWhileWorking.ts"
import { makeBackendStarter, type ClientTools } from "./makeBackendStarter.ts"
import { makeIsOwnWork } from "./ownWork.ts"
import { QuitGuard } from "./QuitGuard.ts"
import { recordUnseenAtStart } from "./recordUnseenAtStart.ts"
import { SystemDefaultProject } from "./SystemDefaultProject.ts"
import { watchLeftTurns } from "./watchLeftTurns.ts"

/**
 * When no settings arrive within this time, coding on this machine counts as not allowed for that
 * one question. The next question waits anew.
 */
const SETTINGS_TIMEOUT = "8 seconds"

const logger = getLogger("CodeLocal")

export interface CodingOptions {
  readonly app: App
  /** Reaches the service for whoever is signed in. */
  readonly service: Pick<Session, "fetch">
  /**
   * Asked once, while the service is built, for the launch command the user chose.
   */
  readonly syncedStores: LocalSyncedStoreRuntime
  /** What stands beside sessions. */
  readonly modules: SessionModules
  readonly clientTools: ClientTools
}

/** Coding, on this machine and in the cloud, for as long as the app runs. */
export class Coding extends Context.Service<Coding, CodeHost>()("code-backend/Coding") {
  /**
   * Each call gives a new layer, and Effect shares layers by reference. Keep one result and reuse
   * it, or a second host is built.
   */
  static readonly layer = (options: CodingOptions) => Layer.effect(Coding, makeCoding(options))
}

const makeCoding = Effect.fnUntraced(function* (options: CodingOptions) {
  const { app, service, syncedStores, modules, clientTools } = options
  const { accountChanges, forgetWith, getSessionUnsafe, snapshots } = yield* AuthService
  const { resolveAccount } = yield* CurrentAccount
  const serverSettings = yield* ServerSettings
  const settings = yield* Settings
  const { cancelPendingRestart } = yield* AppRestart
  const { window } = (yield* MainWindow).mainWindowState
  const { environment } = yield* LoginShell
  const codeSettings = new CodeSettings(settings)
  unansweredProjects.keepIn(settings)
  const chosenCommand = syncedStores.getLocalSyncedStore(oskaAppServerLaunchCommandStore).getItem()
  // Settled once for the life of this service. Without a command `isLocalCodeEnabled` answers
  // false and `startBackend` gives null, so no runtime starts.
  const command = readRuntimeCommand(process.env, chosenCommand)
  // Ids of sessions that a `session_updated` has named since the last takeover. A session in here
  // is no news to `recordUnseenAtStart`.
  const heard = new Set<string>()
  /** How often another account or service has taken over. */
  const takeovers = yield* SubscriptionRef.make(0)
  const isOwnWork = makeIsOwnWork(app.paths.userData)
  const diagnostics = new CodingDiagnostics(() => host.activeRunningBackend)
  /** The files of messages, each account's in a folder of its own. */
  const attachments = new WeakMap<object, AttachmentStore>()

  // The query reads `endpoint`, a `const` that is set further down, so asking for the default
  // project before that line would throw.
  const systemDefaultProject = new SystemDefaultProject(
    settings,
    async () => (await endpoint.cloud.projects.getSystemDefault.query()).id
  )
  /** Right after a sign-in the service has yet to say so. */
  const isAllowedByService = serverSettings.changes.pipe(
    Stream.filter((current) => current !== null),
    Stream.runHead,
    Effect.timeoutOption(SETTINGS_TIMEOUT),
    Effect.map(
      (current) => Option.getOrNull(Option.flatten(current))?.oskaCodeLocalEnabled.value === true
    )
  )
  const host = new CodeHost({
    sessionVersion: () => getSessionUnsafe()?.version ?? null,
    async resolveAccount() {
      // This calls the `resolveAccount` of `CurrentAccount`, not itself: a shorthand method's name
      // is not in scope in its own body. The flag counts only when it is exactly true, so a
      // missing one means limited sessions.
      const account = await resolveAccount()
      return (
        account && {
          identity: account.identity,
          hasUnlimitedSessions:
            account.featureFlags["desktop_code_unlimited_sessions_per_process"] === true
        }
      )
    },
    isLocalCodeEnabled: async () => {
      // Answered first, so that nobody waits for server settings when there is no command or
      // nobody is signed in.
      if (!command || !getSessionUnsafe()) return false
      return Effect.runPromise(isAllowedByService)
    },
    forgetPrevious: () => forgetPrevious(),
    startBackend: command
      ? makeBackendStarter({
          app,
          settings,
          command,
          environment,
          platformCredentials: yield* makeAccountCredentials,
          clientTools,
          systemDefaultProjectId: () => systemDefaultProject.readId(),
          isMonitoringAllowed: () =>
            isLocalCodeExternalMonitoringAllowed(() => Effect.runPromise(serverSettings.get)),
          onStarted(backend, store) {
            // Keyed by the backend object itself, so a store is found only through the backend it
            // was started with, and the entry does not keep an ended backend in memory.
            attachments.set(backend, store)
            diagnostics.noteStart(backend)
            // Another account's backend would miss all sessions of this one.
            sweepAttachmentCache(store, { getOrStart: async () => backend })
            watchLeftTurns(backend)
            // Compares by identity: a later start for the same account is another backend, and
            // this then answers false.
            const isCurrent = () => host.activeRunningBackend === backend
            void recordUnseenAtStart(backend, {
              isCurrent,
              isNews: (session) => !heard.has(session.id) && !isOwnWork(session)
            })
          }
        })
      : async () => null
  })
  // Starts the runtime if none runs. A start that gives no backend ends in the same refusal as a
  // backend without a store.
  const requireAttachments = async (): Promise<AttachmentStore> => {
    const backend = await host.localCodeProvider.getOrStart()
    const store = backend && attachments.get(backend)
    if (!store) throw localCodeUnavailable()
    return store
  }
  const endpoint = createCodeEndpoint({
    attachments: attachmentsIn(requireAttachments),
    localCodeProvider: host.localCodeProvider,
    localNotifications: host.notifications,
    modules,
    isPluginDevicePermissionsDisabled: async () => false,
    fetch: service.fetch,
    applyExpectedDomain: runtimeConfig.applyResolvedRuntimeDomain
  })
  // Unlike `requireAttachments`, this starts nothing: with no runtime running it refuses, and no
  // session is deleted.
  const deleteStored: InstalledCoding["deleteStored"] = async (sessionIds) => {
    const running = host.activeRunningBackend
    const store = running && attachments.get(running)
    if (!store) throw localCodeUnavailable()
    return deleteStoredSessions(running.retirement, sessionIds, {
      modules,
      attachments: store,
      sessionSources: { forget: endpoint.forgetSession }
    })
  }
  // Called by the host when the service moves or another account is reported, and once more by the
  // `forgetWith` step below. It runs synchronously, so no request can come in between and see half
  // of it forgotten.
  function forgetPrevious(): void {
    heard.clear()
    diagnostics.forget()
    // The count is part of the key in `accounts`, so the new value reaches the cloud sessions even
    // when the sign-in stays the same.
    Effect.runSync(SubscriptionRef.update(takeovers, (count) => count + 1))
    systemDefaultProject.forget()
    forgetUnseenCodeSessions()
    endpoint.forgetAccount()
  }
  // Every question goes to the host at the moment it is asked, so the guard stays right when
  // backends are replaced. With none running, the two lists are empty.
  const quitGuard = new QuitGuard({
    isLocalCodeBackendRunning: () => host.activeRunningBackend !== null,
    readLocalCodeTurnsInFlight: async () => host.backend?.readLocalTurnsInFlight(),
    interruptLocalTurnsInFlight: async () => host.backend?.provider.interruptLocalTurnsInFlight(),
    listLeftPrograms: () => host.activeRunningBackend?.listLeftPrograms() ?? [],
    listRunningCommands: () => host.activeRunningBackend?.listRunningCommands() ?? [],
    getCodeQuitRunningTasks: () => codeSettings.getCodeQuitRunningTasks(),
    askAboutRunningTasks: askAboutRunningTasks(app),
    cancelPendingRestart: () => void Effect.runFork(cancelPendingRestart),
    quit: () => app.quit(),
    appState,
    report: (outcomes) => trackUnsafe("code_turns_stopped", outcomes)
  })

  yield* Effect.acquireRelease(
    Effect.sync(() => [
      installCoding({
        host,
        settings: codeSettings,
        quitGuard,
        answer: endpoint.answer,
        deleteStored
      }),
      keepAwakeWhileWorking(
        app.power,
        () => codeSettings.keepsAwake() && (host.backend?.hasActiveLocalTurn() ?? false)
      ),
      registerMarkCodeSessionSeen(async (id) => {
        // Reaches a running backend only. No runtime is started for the sake of a mark.
        await host.activeRunningBackend?.sessionRoutes.setSeen({ id, seen: true })
      })
    ]),
    (stops) =>
      Effect.promise(async () => {
        // The registrations go first, then the endpoint, so that less can still ask the host when
        // it closes. `host.close` marks it as quitting, after which `getOrStart` gives null.
        // Scopes release in reverse order, so the fibers forked below have ended before this runs.
        for (const stop of stops) stop()
        endpoint.close()
        await host.close()
      })
  )
  yield* (yield* Diagnostics).include(() =>
    diagnostics.describe(sessionIdFromUrl(window.page.getURL()))
  )

  yield* forgetWith(
    Effect.sync(() => {
      // Stops the backend but leaves what is kept here, which is why `forgetPrevious` has to
      // follow.
      host.forgetLocalCodeAccount()
      forgetPrevious()
    })
  )
  // An identity equal to the last one changes nothing in the host. A different one makes it forget
  // the previous account and restart a backend that runs for somebody else.
  yield* Effect.forkScoped(
    Stream.runForEach(accountChanges, (identity) =>
      Effect.sync(() => host.reportLocalCodeAccount(identity))
    )
  )
  const untilFirstPage = waitForFirstPage(window)
  // Changes are handled one after another, prewarming included. A rejected `Effect.promise` is a
  // defect and not a typed error, hence `catchCause`, and it sits inside the loop so that one
  // failure does not end the stream.
  yield* Effect.forkScoped(
    Stream.runForEach(serverSettings.changes, () =>
      Effect.promise(async () => {
        // Comes before the wait for the page, so that a permission that was withdrawn takes effect
        // without it.
        await host.serverSettingsChanged()
        // Who asks for the runtime gets it at once.
        await untilFirstPage()
        // The version is read after the waits, so the runtime is warmed for whoever is signed in
        // by then. With null nothing is started.
        await host.prewarmCodeBackend(getSessionUnsafe()?.version ?? null)
      }).pipe(
        Effect.catchCause((cause) =>
          Effect.sync(() => logger.warn("Settings were not applied to coding", { cause }))
        )
      )
    )
  )
  // `tap` finishes before it passes a notification on, so an id is in `heard` by the time anything
  // downstream sees the session.
  const notifications = notificationsOf(host).pipe(
    Stream.tap((notification) =>
      Effect.sync(() => {
        if (notification.type !== "session_updated") return
        const { id, cwd } = notification.data
        heard.add(id)
        // Agents move to other folders by themselves, too.
        if (cwd !== undefined) void modules.cwdChanged(id, cwd)
      })
    )
  )
  yield* publishCloudReturns(host)
  const accounts = Stream.merge(snapshots, SubscriptionRef.changes(takeovers)).pipe(
    Stream.map(() => {
      const session = getSessionUnsafe()
      // With sign-in version 7, a move to another service turns "7 0" into "7 1", and a new
      // sign-in changes the first number. It is null while nobody is signed in.
      return session && `${session.version} ${SubscriptionRef.getUnsafe(takeovers)}`
    })
  )
  const inCloud = yield* cloudSessionChanges(accounts, (signal) =>
    followCloudSessions(endpoint.cloud, host.localCodeProvider, signal)
  )
  yield* announceSessions(notifications, inCloud, isOwnWork)
  return host
})

/** The files of messages, in the store that there is when somebody asks. */
const attachmentsIn = (
  requireStore: () => Promise<AttachmentStore>
): Parameters<typeof createCodeEndpoint>[0]["attachments"] => ({
  // Each method asks for the store anew, so a call after a change of account gets the store of the
  // backend that runs then.
  requestUploads: async (request) => (await requireStore()).requestUploads(request),
  confirm: async (ids) => (await requireStore()).confirm(ids),
  store: async (...upload) => (await requireStore()).store(...upload),
  deleteSessionAttachments: async (id) => (await requireStore()).deleteSessionAttachments(id)
})

/**
 * Nothing else holds the controller, so its signal is never aborted. `orDie` turns a failing
 * subscription into a defect, which leaves the stream without an error type.
 */
const notificationsOf = (host: CodeHost): Stream.Stream<Notification> =>
  Stream.fromAsyncIterable(
    host.notifications.subscribe(new AbortController().signal),
    (error) => error
  ).pipe(Stream.orDie)

const publishCloudReturns = Effect.fnUntraced(function* (host: CodeHost) {
  const { returns } = yield* CodeCloudReachability
  yield* Effect.forkScoped(
    Stream.runForEach(returns, () =>
      Effect.sync(() => {
        const data = { source: "cloud", isReachable: true } as const
        // Goes through the same hub as the local backend's events, so followers need no second
        // source. The `tap` above lets it pass untouched, as it is no `session_updated`.
        host.notifications.publish({ type: "source_changed", data })
      })
    )
  )
})
