/*
 * Connects the main window's page with the shell by registering the handlers of several features.
 * Two guards are made from the same window: a check that takes the names of permitted surfaces,
 * and a set of channels already narrowed to the main view. The features get one or the other
 * according to what they accept, and what has to be undone is tied to the app's quitting.
 */
import type { App, AppWindow, Session } from "#desktop-shell"
import { CoreChannels } from "#shared/desktop/shell/channels.ts"
import { limitChannels } from "../../../base/rpc/index.ts"
import {
  setupLocalSyncedStoreIPC,
  type LocalSyncedStores
} from "../../../base/synced-store/index.ts"
import { startupTimeline } from "../../../base/telemetry/index.ts"
import { setupI18nIPC } from "../../../base/texts/index.ts"
import { readClientEnv } from "../../../service/account/index.ts"
import { setupStorageTransferIPC } from "../../../service/storage-transfer/index.ts"
import { checkDesktopSenders, limitToMainView } from "../checkDesktopSenders.ts"
import { trackOpenLinksTargetChanges } from "../links/trackOpenLinksTargetChanges.ts"
import { setupNavigationIPC } from "../navigation/setupNavigationIPC.ts"
import { setupWindowControlsIPC } from "../window-controls/setupWindowControlsIPC.ts"

export interface LegacyIPCParts {
  readonly app: App
  /** The main window. */
  readonly window: AppWindow
  readonly syncedStores: LocalSyncedStores
  /** Reaches the service for whoever is signed in. */
  readonly service: Pick<Session, "fetch">
}

/** The plain channels of the bridge scripts, in place before the first page loads. */
export function setupLegacyIPC({ app, window, syncedStores, service }: LegacyIPCParts): void {
  const isAuthorizedDesktopIpcSender = checkDesktopSenders(window)
  const mainViewChannels = limitToMainView(app, window)

  setupI18nIPC(app, syncedStores)
  setupNavigationIPC(app, (event) => isAuthorizedDesktopIpcSender(event, ["main_view"]))
  setupStorageTransferIPC({ channels: mainViewChannels, session: service, readClientEnv })
  // The arrow asks the timeline when the page calls, not during this set-up.
  mainViewChannels.handle(CoreChannels.TAKE_COLD_START, () => startupTimeline.takeColdStart())
  setupWindowControlsIPC(app, mainViewChannels, window)
  // The dictation overlay uses the stores as well, so mainViewChannels would be too narrow here.
  const closeSyncedStores = setupLocalSyncedStoreIPC(
    limitChannels(app.channels, (event) =>
      isAuthorizedDesktopIpcSender(event, ["main_view", "dictation_overlay"])
    ),
    syncedStores
  )
  app.once("will-quit", closeSyncedStores)
  // Tracking begins at once, in this very call; what waits for the quit is the function it
  // returns.
  app.once("will-quit", trackOpenLinksTargetChanges(syncedStores))
}
