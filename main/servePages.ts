/*
 * Composes one layer that answers the pages' calls and holds the services behind them. The
 * handlers stand at the top of the pipe; below them come the services, roughly from those that
 * depend on others down to those that others depend on, ending with the database folder.
 * Recording, dictation and account following run beside the handlers and draw on the same
 * services. Two helpers at the end build layers whose options come from other services, which is
 * why they are unwrapped from effects.
 */
import { Effect, Layer } from "effect"
import { join } from "node:path"
import type { App, Session } from "#desktop-shell"
import { DesktopRpcs } from "#shared/desktop/rpc/DesktopRpcs.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import type { FeatureFlags } from "#shared/service/session.ts"
import { DESKTOP_APP_ORIGIN, FILE_PROTOCOL_SCHEME } from "./base/app/index.ts"
import { networkRpcs } from "./base/network/index.ts"
import { IpcPorts, PageAddresses, serveRpcs } from "./base/rpc/index.ts"
import { Settings } from "./base/settings/index.ts"
import { Sqlite } from "./base/storage/index.ts"
import { telemetryRpcs } from "./base/telemetry/index.ts"
import { botRpcs } from "./bots/index.ts"
import { codeLocalSettingsRpcs } from "./coding/code-backend/index.ts"
import { localCodeStorageRpcs } from "./coding/local-code-storage/index.ts"
import { sporleRpcs } from "./coding/self-review/index.ts"
import { AlertWindow } from "./desktop/alerts/index.ts"
import { clipboardImageRpcs } from "./desktop/clipboard-images/index.ts"
import {
  DictationControls,
  dictationHistoryRpcs,
  dictationSettingsRpcs
} from "./desktop/dictation-controls/index.ts"
import { downloadRpcs } from "./desktop/downloads/index.ts"
import { projectFolderRpcs } from "./desktop/folder-picker/index.ts"
import { localFileRpcs } from "./desktop/local-files/index.ts"
import { findBarRpcs, MainFindBar } from "./desktop/native-views/index.ts"
import { notificationServices, notificationsRpcs } from "./desktop/notifications/index.ts"
import { pagePrintingRpcs } from "./desktop/page-printing/index.ts"
import { RecordingControls } from "./desktop/recording-controls/index.ts"
import { Reporting, reportingRpcs, type ReportingOptions } from "./desktop/reporting/index.ts"
import {
  AppRestart,
  developerToolsRpcs,
  navigationRpcs,
  shellRpcs,
  type PageFiles
} from "./desktop/shell/index.ts"
import { shortcutRpcs } from "./desktop/shortcuts/index.ts"
import { MinimumVersion, updateRpcs, UpdatesService } from "./desktop/updates/index.ts"
import { followAccount } from "./followAccount.ts"
import { moduleCommandRpcs } from "./panels/modules/index.ts"
import { dictation } from "./recording/dictation/index.ts"
import { Recorder, recordingRpcs } from "./recording/recorder/index.ts"
import { voiceInputRpcs } from "./recording/voice-input/index.ts"
import { computerAccess, computerAccessRpcs } from "./serveComputerAccess.ts"
import {
  AuthService,
  authRpcs,
  CurrentAccount,
  findServiceHost,
  OrganizationFlags,
  runtimeConfig,
  ServerChoice,
  serverRpcs,
  ServiceClient,
  type HomeServer
} from "./service/account/index.ts"
import { codeCloudRpcs, installCodeCloudCache } from "./service/code-cloud-cache/index.ts"
import { QuerySync, querySyncRpcs } from "./service/query-sync/index.ts"
import { appProvidedToolsRpcs, LocalMcpHost } from "./work/app-provided-tools/index.ts"
import { quorvelAppRpcs } from "./work/quorvel-apps/index.ts"

/**
 * The overrides of flags reach both the current account and the organization's flags, so that both
 * judge by the same values. `service` is narrowed to its `fetch`, which dictation, the recorder,
 * computer access and the service client all go through.
 */
export interface ServedParts {
  readonly app: App
  /** Reaches the service for whoever is signed in. */
  readonly service: Pick<Session, "fetch">
  readonly homeServer: HomeServer
  readonly pageFiles: PageFiles
  /** Count in place of the organization's. */
  readonly featureFlagOverrides: FeatureFlags
  readonly syncedStores: LocalSyncedStoreRuntime
  readonly reporting: ReportingOptions
}

/** Answers what pages ask over their ports, with the services that the answers need. */
export const servePages = ({
  app,
  service,
  homeServer,
  pageFiles,
  featureFlagOverrides,
  syncedStores,
  reporting
}: ServedParts) => {
  // One registry for both users: `serveRpcs` gets it, and folder access looks up the address of a
  // page in it through `urlOf`. With a registry of its own, folder access would ask one that
  // `serveRpcs` never had.
  const pages = new PageAddresses()
  // The order of the pipe matters: a layer feeds only what stands above it, so one that needs
  // another has to stand higher. `CurrentAccount`, for example, reads `AuthService` and
  // `ServiceClient`, and both come below it. `provideMerge` also keeps a service in the result,
  // whereas plain `provide` hides it, as with the find bar and the database. Layers within the one
  // array don't feed each other, so a handler that needs a service of its own is wrapped together
  // with it, like the update calls with `MinimumVersion`.
  return serveRpcs(DesktopRpcs, pages).pipe(
    Layer.provide([
      // The app has no tools of its own yet.
      Layer.provide(appProvidedToolsRpcs([]), LocalMcpHost.off),
      authRpcs,
      botRpcs,
      clipboardImageRpcs,
      codeCloudRpcs,
      codeLocalSettingsRpcs,
      computerAccessRpcs(pages),
      developerToolsRpcs(app),
      dictationHistoryRpcs,
      dictationSettingsRpcs,
      downloadRpcs(app),
      findBarRpcs,
      localCodeStorageRpcs,
      localFileRpcs(app.session),
      moduleCommandRpcs,
      navigationRpcs,
      networkRpcs(app.session),
      notificationsRpcs,
      pagePrintingRpcs(app, pageFiles),
      projectFolderRpcs,
      querySyncRpcs,
      quorvelAppRpcs,
      recordingRpcs,
      Layer.provide(reportingRpcs, Reporting.layer(reporting)),
      Layer.provide(serverRpcs, serverChoice(app, homeServer)),
      shellRpcs,
      shortcutRpcs,
      sporleRpcs,
      telemetryRpcs,
      Layer.provide(updateRpcs, MinimumVersion.layer),
      voiceInputRpcs(findServiceHost(process.env)),
      IpcPorts.layer({ app, origins: [DESKTOP_APP_ORIGIN] })
    ]),
    Layer.provide(MainFindBar.layer),
    Layer.merge(installCodeCloudCache),
    Layer.merge(followAccount),
    Layer.merge(dictation(service)),
    Layer.provideMerge(Recorder.layer({ service, privateHosts: findServiceHost(process.env) })),
    Layer.provideMerge(AlertWindow.layer),
    Layer.provideMerge(RecordingControls.layer),
    Layer.provideMerge(DictationControls.layer),
    Layer.provideMerge(notificationServices),
    Layer.provideMerge(UpdatesService.layer),
    Layer.provideMerge(
      computerAccess({ service, privateHosts: findServiceHost(process.env), syncedStores })
    ),
    Layer.provideMerge(QuerySync.layer),
    Layer.provideMerge(CurrentAccount.layer(featureFlagOverrides)),
    Layer.provideMerge(Layer.merge(signIn(app), OrganizationFlags.layer(featureFlagOverrides))),
    Layer.provideMerge(
      ServiceClient.layer({
        fetch: service.fetch,
        applyExpectedDomain: runtimeConfig.applyResolvedRuntimeDomain
      })
    ),
    Layer.provide(Sqlite.layer(join(app.paths.userData, "databases")))
  )
}

/**
 * `AuthService.layer` wants the settings as a plain value, so the layer can only be made once
 * `Settings` has been built. The pipe above names no layer for `Settings`, so whoever builds these
 * pages has to provide it.
 */
const signIn = (app: App) =>
  Layer.unwrap(
    Effect.map(Settings, (settings) =>
      AuthService.layer({
        app,
        settings,
        activeScheme: FILE_PROTOCOL_SCHEME
      })
    )
  )

/**
 * Provided to the server calls alone, so no other handler in the array can reach `ServerChoice`.
 * In its `fetch` the credentials come after the spread, so they win even where a caller's `init`
 * asks for cookies to be sent.
 */
const serverChoice = (app: App, home: HomeServer) =>
  Layer.unwrap(
    Effect.gen(function* () {
      // Taken out here because the layer expects a function to call, not the service itself.
      const { restartApp } = yield* AppRestart
      return ServerChoice.layer({
        home,
        folder: app.paths.userData,
        settings: yield* Settings,
        runtimeConfig,
        // Any server may be asked, and none is to know who asks.
        fetch: (url, init) => app.session.fetch(url, { ...init, credentials: "omit" }),
        restartApp
      })
    })
  )
