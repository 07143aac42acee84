import type { ConnectorAuthResult } from "../../records/connectors/ConnectorAuthResult.ts"
import type { FeatureFlags } from "../../service/session.ts"
import type { ServiceSettings } from "../../service/settings.ts"
import type { ResolvedShortcuts } from "../keybindings/channels.ts"
import type { SurfaceAvailability } from "../navigation/surfaceAvailability.ts"
import type {
  Transfer,
  DownloadResult,
  UploadRequest,
  UploadResult
} from "../storage-transfer/index.ts"
import type { LocalSyncedStoreBackend, LocalSyncedStoreRuntime } from "../synced-store/index.ts"
import type { ColdStart } from "../telemetry/ColdStart.ts"

/** What the bridge script knows when it begins. */
export interface DesktopFacts {
  readonly version: string
  readonly isDev: boolean
  /** The scheme of links into the app. */
  readonly scheme: string
  /** As Node names it, such as "darwin" for macOS. */
  readonly platform: string
  /** What a developer has set for this machine in place of the organization's flags. */
  readonly featureFlagOverrides?: FeatureFlags
  /** Where documents of the assistant are drawn, each address on a site of its own. */
  readonly canvasRendererUrls?: readonly string[]
}

/** A signal of the main process that carries nothing. */
export interface HandlerPair {
  readonly on: (callback: () => void) => void
  readonly off: (callback: () => void) => void
}

/** Gives the function that ends the subscription. */
export type ModulePanelRequests<Payload> = (listener: (payload: Payload) => void) => () => void

/** Goes from the tab of an instance to the next or the previous one. */
export interface ModulePanelSwitch {
  readonly instanceId: string
  readonly step: 1 | -1
}

/** What the bridge script gives the page, at `window.desktopAPI`. A plain browser has none. */
export interface DesktopAPI extends DesktopFacts, LocalSyncedStoreRuntime {
  readonly getPlatform: () => Promise<string>
  /** Tells at once and after each change whether the window fills the screen. */
  readonly followFullScreen: (listener: (isFullScreen: boolean) => void) => () => void
  /** As the window's own button does. */
  readonly closeWindow: () => void
  readonly reloadView: (ignoreCache: boolean) => void
  /** Missing where no menu is behind a button. */
  readonly openApplicationMenu?: () => void
  /** What the service lets its user do, as the main process last heard; null while it knows nothing. */
  readonly getServerSettings: () => Promise<ServiceSettings | null>
  /** When the moments of this start came, once: a page that loads again is no cold start. */
  readonly takeColdStart: () => Promise<ColdStart | null>
  /** Whether the app starts when its user logs in. */
  readonly getOpenAtLogin: () => Promise<boolean>
  /** Fails when the system would not have it. */
  readonly setOpenAtLogin: (enabled: boolean) => Promise<void>
  /** Whether the user wants an icon in the desktop's tray. */
  readonly getShowTrayIcon: () => Promise<boolean>
  readonly setShowTrayIcon: (enabled: boolean) => Promise<void>
  /** Hears whether the main window has the focus, after each change. */
  readonly onWindowFocusChanged: (listener: (isFocused: boolean) => void) => () => void
  /** The keys of global commands that reach the app from everywhere. */
  readonly getResolvedShortcuts: () => Promise<ResolvedShortcuts>
  /** Tells the same after each change. */
  readonly onResolvedShortcutsUpdate: (
    listener: (shortcuts: ResolvedShortcuts) => void
  ) => () => void
  /** Goes to a page of the app, with a load. A link that leads out of the app opens there. */
  readonly navigateApp: (target: string, method: "push" | "replace") => Promise<void>
  /** Hears the paths, with query and fragment, that the page is to show without a load. */
  readonly onNavigateToPath: (listener: (path: string) => void) => () => void
  /** Hears how sign-ins ended. Any website can open the link that tells it. */
  readonly onConnectorAuthResult: (listener: (result: ConnectorAuthResult) => void) => () => void
  /** Tells which surfaces the page's user may enter. */
  readonly setSurfaceAvailability: (availability: SurfaceAvailability) => void
  /**
   * Hear what keys pressed in a native view inside a panel ask of the panels. Missing where no such
   * view can have the focus.
   */
  readonly onModulePanelNewTabRequest?: ModulePanelRequests<string>
  readonly onModulePanelSwitchTabRequest?: ModulePanelRequests<ModulePanelSwitch>
  readonly onModulePanelCloseRequest?: ModulePanelRequests<string>
  readonly onModulePanelReopenClosedTabRequest?: ModulePanelRequests<string>
  readonly uploadToStorage: (
    request: UploadRequest,
    onProgress: (loaded: number, total: number) => void
  ) => Transfer<UploadResult>
  readonly downloadFromStorage: (url: string, maxBytes: number) => Transfer<DownloadResult>
  readonly handlers: {
    readonly togglePerformanceMonitor: HandlerPair
    readonly stressTestStream: HandlerPair
  }
  /** The page's mirror of the small values that all windows share. */
  readonly storage: LocalSyncedStoreBackend
  /** Settles when the mirror has heard from the main process, or will not. */
  readonly ready: Promise<void>
}
