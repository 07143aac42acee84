/*
 * Builds the CodeHost, which is the layer's value, and ties it to sign-in, server settings and
 * quitting. The host starts a backend through makeBackendStarter, the endpoint answers page
 * requests with the host's provider, and the quit guard asks the host about turns in flight. The
 * closures share the attachment store of the started backend, the set of sessions heard from and
 * two remembered settings. Forgetting an account clears these before the host and the endpoint
 * forget it. Closing the scope stops the registrations first, then the endpoint, then the host.
 */
import { Context, Effect, Layer, Option, Stream } from "effect"
import type { App, Session } from "#desktop-shell"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import { getLogger, trackUnsafe } from "../../../base/telemetry/index.ts"
import {
  forgetUnseenCodeSessions,
  registerMarkCodeSessionSeen
} from "../../../desktop/notifications/index.ts"
import { ServerSettings } from "../../../desktop/server-settings/index.ts"
import { AppRestart, appState, MainWindow, Settings } from "../../../desktop/shell/index.ts"
import {
  AuthService,
  runtimeConfig,
  ServiceClient,
  toEffectClient
} from "../../../service/account/index.ts"
import { makeAccountCredentials, readRuntimeCommand } from "../../agent-runtime/index.ts"
import type { AttachmentStore } from "../attachments/AttachmentStore.ts"
import { createCodeEndpoint } from "../endpoint/createCodeEndpoint.ts"
import { sweepAttachmentCache } from "../endpoint/sweepAttachmentCache.ts"
import { withinTime } from "../local/withinTime.ts"
import { noSessionModules } from "../routes/SessionModules.ts"
import { announceSessions } from "./announceSessions.ts"
import { askAboutRunningTasks } from "./askAboutRunningTasks.ts"
import { CodeHost, type CodeAccount, type CodeHostOptions } from "./CodeHost.ts"
import { CodeSettings } from "./CodeSettings.ts"
import { installCoding } from "./installedCoding.ts"
import { keepAwakeWhileWorking } from "./keepAwakeWhileWorking.ts"
import { makeBackendStarter } from "./makeBackendStarter.ts"
import { QuitGuard } from "./QuitGuard.ts"
import { recordUnseenAtStart } from "./recordUnseenAtStart.ts"
import { watchLeftTurns } from "./watchLeftTurns.ts"

/** The service may be out of reach, and then the account counts that it told of last. */
const ACCOUNT_TIMEOUT = "8 seconds"
const SETTINGS_TIMEOUT = "8 seconds"
/**
 * Holds the identity that the service gave last. It is read when the service gives no answer and
 * deleted when the account is forgotten.
 */
const ACCOUNT_KEY = "localCodeAccount"
const SYSTEM_DEFAULT_TIMEOUT_MS = 8000
const SYSTEM_DEFAULT_KEY = "codeSystemDefaultProject"

const logger = getLogger("CodeLocal")

export interface CodingOptions {
  readonly app: App
  /** Reaches the service for whoever is signed in. */
  readonly service: Pick<Session, "fetch">
}

/** Coding, on this machine and in the cloud, for as long as the app runs. */
export class Coding extends Context.Service<Coding, CodeHost>()("code-backend/Coding") {
  static readonly layer = (options: CodingOptions) => Layer.effect(Coding, makeCoding(options))
}

const makeCoding = Effect.fnUntraced(function* ({ app, service }: CodingOptions) {
  const { accountChanges, forgetWith, getSessionUnsafe } = yield* AuthService
  const serverSettings = yield* ServerSettings
  const settings = yield* Settings
  const { cancelPendingRestart } = yield* AppRestart
  const { window } = (yield* MainWindow).mainWindowState
  const codeSettings = new CodeSettings(settings)
  // Without a command local coding stays off: isLocalCodeEnabled says false and startBackend
  // yields null.
  const command = readRuntimeCommand(process.env)
  // Ids of sessions with an update since the app started or the account was forgotten. The check
  // for unseen sessions at a backend's start asks it.
  const heard = new Set<string>()
  // Set by onStarted, so it is null until a backend has started and again once the account is
  // forgotten.
  let attachments: AttachmentStore | null = null

  // Asks the cloud for at most 8 seconds and saves the answer. On a failure or a timeout the saved
  // id counts, and without one the result is null. It uses the endpoint declared further down, so
  // it must not run before makeCoding has got there.
  const readSystemDefaultProjectId = async (): Promise<string | null> => {
    try {
      const asked = endpoint.cloud.projects.getSystemDefault.query()
      const { id } = await withinTime(SYSTEM_DEFAULT_TIMEOUT_MS, asked)
      settings.setSetting(SYSTEM_DEFAULT_KEY, id)
      return id
    } catch (error) {
      // Only a string counts as known. Anything else in the setting is treated like no setting at
      // all.
      const known = settings.getSetting(SYSTEM_DEFAULT_KEY)
      if (typeof known === "string") return known
      logger.info("Local sessions with no project are left out for now", { error })
      return null
    }
  }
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
    resolveAccount: makeResolveAccount(settings, yield* ServiceClient),
    // With no command or nobody signed in the answer is false at once. Otherwise it waits up to 8
    // seconds for the first settings that are not null, and a timeout counts as not allowed.
    isLocalCodeEnabled: async () => {
      if (!command || !getSessionUnsafe()) return false
      return Effect.runPromise(isAllowedByService)
    },
    startBackend: command
      ? makeBackendStarter({
          app,
          settings,
          command,
          platformCredentials: yield* makeAccountCredentials,
          systemDefaultProjectId: readSystemDefaultProjectId,
          // The starter calls this before it returns the backend, so the store is in place by the
          // time getOrStart has finished.
          onStarted(backend, store) {
            attachments = store
            sweepAttachmentCache(store, host.localCodeProvider)
            watchLeftTurns(backend)
            // The check at the start is not awaited, and the backend may be replaced meanwhile.
            // Comparing the object itself tells a newer backend from this one.
            const isCurrent = () => host.activeRunningBackend === backend
            void recordUnseenAtStart(backend, { isCurrent, heardFrom: (id) => heard.has(id) })
          }
        })
      : async () => null
  })
  // Starts the backend first, because only onStarted sets the store. It throws when the start gave
  // no backend, for example when local coding is off.
  const requireAttachments = async (): Promise<AttachmentStore> => {
    await host.localCodeProvider.getOrStart()
    if (!attachments) throw new Error("Files can't be kept while nothing codes on this machine")
    return attachments
  }
  const endpoint = createCodeEndpoint({
    attachments: {
      requestUploads: async (request) => (await requireAttachments()).requestUploads(request),
      confirm: async (ids) => (await requireAttachments()).confirm(ids),
      store: async (...upload) => (await requireAttachments()).store(...upload),
      // Unlike the three above, deleting starts nothing: with no store at hand it does nothing.
      deleteSessionAttachments: async (id) => attachments?.deleteSessionAttachments(id)
    },
    localCodeProvider: host.localCodeProvider,
    localNotifications: host.notifications,
    modules: noSessionModules,
    isPluginDevicePermissionsDisabled: async () => false,
    fetch: service.fetch,
    applyExpectedDomain: runtimeConfig.applyResolvedRuntimeDomain
  })
  const quitGuard = new QuitGuard({
    isLocalCodeBackendRunning: () => host.activeRunningBackend !== null,
    // Gives undefined, not an empty result, while the host has no backend.
    readLocalCodeTurnsInFlight: async () => host.backend?.readLocalTurnsInFlight(),
    interruptLocalTurnsInFlight: async () => host.backend?.provider.interruptLocalTurnsInFlight(),
    getCodeQuitRunningTasks: () => codeSettings.getCodeQuitRunningTasks(),
    askAboutRunningTasks: askAboutRunningTasks(app),
    // Runs on its own, so the quit guard neither waits for it nor learns how it ended.
    cancelPendingRestart: () => void Effect.runFork(cancelPendingRestart),
    quit: () => app.quit(),
    appState,
    report: (outcomes) => trackUnsafe("code_turns_stopped", outcomes)
  })

  yield* Effect.acquireRelease(
    Effect.sync(() => [
      installCoding({ host, settings: codeSettings, quitGuard, answer: endpoint.answer }),
      keepAwakeWhileWorking(
        app.power,
        () => codeSettings.keepsAwake() && (host.backend?.hasActiveLocalTurn() ?? false)
      ),
      registerMarkCodeSessionSeen(async (id) => {
        // Without a running backend this does nothing, and it does not start one.
        await host.activeRunningBackend?.sessionRoutes.setSeen({ id, seen: true })
      })
    ]),
    (stops) =>
      Effect.promise(async () => {
        // The registrations go first, so that nothing new comes in. Closing the endpoint then
        // aborts the answers still open, before the host that they use is closed and awaited.
        for (const stop of stops) stop()
        endpoint.close()
        await host.close()
      })
  )
  window.on("session-end", (event) => {
    quitGuard.handleSessionEndWhileLocalCodeStreaming(event)
  })

  yield* forgetWith(
    Effect.sync(() => {
      // The store and the remembered settings go before the host and the endpoint forget. Whatever
      // they ask for next can then find nothing of the old account, and requireAttachments has to
      // wait for a new store.
      attachments = null
      heard.clear()
      settings.deleteSetting(ACCOUNT_KEY)
      settings.deleteSetting(SYSTEM_DEFAULT_KEY)
      forgetUnseenCodeSessions()
      host.forgetLocalCodeAccount()
      endpoint.forgetAccount()
    })
  )
  yield* Effect.forkScoped(
    Stream.runForEach(accountChanges, (identity) =>
      Effect.sync(() => host.reportLocalCodeAccount(identity))
    )
  )
  // Changes are handled one after the other. A rejected promise is a defect here, which catchCause
  // logs; without it the first failure would end the loop and later changes would go unnoticed.
  yield* Effect.forkScoped(
    Stream.runForEach(serverSettings.changes, () =>
      Effect.promise(async () => {
        await host.serverSettingsChanged()
        // The session version is read after the wait above, so a sign-in or sign-out during it is
        // taken into account.
        await host.prewarmCodeBackend(getSessionUnsafe()?.version ?? null)
      }).pipe(
        Effect.catchCause((cause) =>
          Effect.sync(() => logger.warn("Settings were not applied to coding", { cause }))
        )
      )
    )
  )
  // Nothing is read until announceSessions runs the stream. Each update is put into the heard set
  // before it is passed on.
  const notifications = Stream.fromAsyncIterable(
    host.notifications.subscribe(new AbortController().signal),
    (error) => error
  ).pipe(
    Stream.tap((notification: Notification) =>
      Effect.sync(() => {
        if (notification.type === "session_updated") heard.add(notification.data.id)
      })
    ),
    Stream.orDie
  )
  yield* announceSessions(notifications)
  return host
})

/** Remembered until somebody signs out, for starts without the service. */
function makeResolveAccount(
  settings: Settings["Service"],
  client: ServiceClient["Service"]
): CodeHostOptions["resolveAccount"] {
  const { user } = toEffectClient(client)
  // Asks the service first and falls back on the remembered identity, so that a known account can
  // code without a connection.
  return async (): Promise<CodeAccount | null> => {
    const answer = await Effect.runPromise(
      user.session.query().pipe(
        Effect.timeout(ACCOUNT_TIMEOUT),
        Effect.orElseSucceed(() => null)
      )
    )
    // A timeout, a failure and an empty answer all end up here. The flag for unlimited sessions is
    // not remembered, so it is false until the service answers again.
    if (!answer) {
      const identity = settings.getSetting(ACCOUNT_KEY) as AccountIdentity | undefined
      return identity ? { identity, hasUnlimitedSessions: false } : null
    }
    const { organization, user: person, workspace } = answer
    const identity = {
      organizationId: organization.id,
      userId: person.id,
      workspaceId: workspace.id
    }
    // Only the identity is saved, each time the service answers, so the fallback follows the
    // latest account.
    settings.setSetting(ACCOUNT_KEY, identity)
    const flag = organization.featureFlags["desktop_code_unlimited_sessions_per_process"]
    return { identity, hasUnlimitedSessions: flag === true }
  }
}
