/*
 * Sets up the page of the main view and puts three objects on window for it to use. Most of
 * desktopAPI is a thin layer over desktopShell: send where no answer is needed, invoke where one
 * is, on for what the main process announces. The theme comes first because it has to be there
 * before the first paint, and the modal watch last because it needs the body.
 */
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import { RecordingChannels } from "#shared/desktop/recording/channels.ts"
import { CoreChannels, WindowControlChannels } from "#shared/desktop/shell/channels.ts"
import type { ColdStart } from "#shared/desktop/telemetry/ColdStart.ts"
import type { ServiceSettings } from "#shared/service/settings.ts"
import { applyInitialTheme } from "./applyInitialTheme.ts"
import { createAppNavigation } from "./createAppNavigation.ts"
import { createHandlerPair } from "./createHandlerPair.ts"
import { createI18nBridge } from "./createI18nBridge.ts"
import { createModuleTransport } from "./createModuleTransport.ts"
import { createPreloadLocalSyncedStore } from "./createPreloadLocalSyncedStore.ts"
import { createShortcutsBridge } from "./createShortcutsBridge.ts"
import { followFullScreen } from "./followFullScreen.ts"
import { handleTranscribeRequest } from "./handleTranscribeRequest.ts"
import { handOffIpcPort } from "./handOffIpcPort.ts"
import { initModalWatch } from "./initModalWatch.ts"
import { reportWindowDrags } from "./reportWindowDrags.ts"
import { downloadFromStorage, uploadToStorage } from "./storageTransfers.ts"

applyInitialTheme()
handOffIpcPort()
/**
 * Building this object already has effects: the synced store asks for its values at once, and
 * several parts begin to listen. Where spread parts share a name, the later one wins.
 */
const desktopAPI: DesktopAPI = {
  ...desktopFacts,
  ...createPreloadLocalSyncedStore(),
  ...createAppNavigation(),
  // Known from the start, so the main process is not asked. The promise is there for the caller's
  // sake.
  getPlatform: async () => desktopFacts.platform,
  followFullScreen,
  closeWindow: () => desktopShell.send(WindowControlChannels.CLOSE_WINDOW),
  reloadView: (ignoreCache) => desktopShell.send(WindowControlChannels.RELOAD_VIEW, ignoreCache),
  openApplicationMenu: () => desktopShell.send(WindowControlChannels.OPEN_APPLICATION_MENU),
  getServerSettings: () =>
    desktopShell.invoke(CoreChannels.GET_SERVER_SETTINGS) as Promise<ServiceSettings | null>,
  takeColdStart: () =>
    desktopShell.invoke(CoreChannels.TAKE_COLD_START) as Promise<ColdStart | null>,
  getOpenAtLogin: () => desktopShell.invoke(CoreChannels.GET_OPEN_AT_LOGIN) as Promise<boolean>,
  setOpenAtLogin: (enabled) =>
    desktopShell.invoke(CoreChannels.SET_OPEN_AT_LOGIN, enabled) as Promise<void>,
  getShowTrayIcon: () => desktopShell.invoke(CoreChannels.GET_SHOW_TRAY_ICON) as Promise<boolean>,
  setShowTrayIcon: (enabled) =>
    desktopShell.invoke(CoreChannels.SET_SHOW_TRAY_ICON, enabled) as Promise<void>,
  onWindowFocusChanged: (listener) =>
    desktopShell.on(WindowControlChannels.WINDOW_FOCUS_CHANGED, ({ data }) =>
      listener(data as boolean)
    ),
  ...createShortcutsBridge(),
  uploadToStorage,
  downloadFromStorage,
  handlers: {
    togglePerformanceMonitor: createHandlerPair(CoreChannels.TOGGLE_PERFORMANCE_MONITOR),
    stressTestStream: createHandlerPair(CoreChannels.STRESS_TEST_STREAM)
  }
}
Object.assign(window, {
  __I18N__: createI18nBridge(),
  desktopAPI,
  oskaModuleTransport: createModuleTransport()
})
// Nothing waits for the promise, as a transcription that fails has become a result by then.
desktopShell.on(
  RecordingChannels.TRANSCRIBE_REQUEST,
  ({ data }) => void handleTranscribeRequest(data)
)
// Listens on window, so it can start before there is a body.
reportWindowDrags()
// The document has no body yet.
document.addEventListener("DOMContentLoaded", initModalWatch)
