/*
 * Builds one Effect layer out of the services around the main window. The pipe runs from what
 * needs to what is needed: each provideMerge feeds its layer to everything above it and keeps that
 * layer's services in the result too. So the app and the settings at the bottom come first, and
 * the main view, second launches and outbound links come last. Layers merged within one step do
 * not get each other's services, so a service that needs another has to stand in a step above it.
 */
import { Layer } from "effect"
import { join } from "node:path"
import type { App, AppWindow } from "#desktop-shell"
import { DesktopApp, build } from "../../base/app/index.ts"
import { Settings } from "../../base/settings/index.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import type { LocalSyncedStores } from "../../base/synced-store/index.ts"
import { DeepLinks, type DeepLinkAreas } from "./deep-links/DeepLinks.ts"
import { SecondLaunches } from "./launches/SecondLaunches.ts"
import { AppRestart } from "./lifecycle/AppRestart.ts"
import { Lifecycle } from "./lifecycle/Lifecycle.ts"
import { ExternalAppLaunch } from "./links/ExternalAppLaunch.ts"
import { LinkOpener } from "./links/LinkOpener.ts"
import { LinkOpenFeedback, revealLinkNotOpenedLayer } from "./links/LinkOpenFeedback.ts"
import { outboundLinks } from "./links/outboundLinks.ts"
import { MainView } from "./main-view/MainView.ts"
import { MainWindow } from "./main-window/MainWindow.ts"
import { Navigation } from "./navigation/Navigation.ts"
import { Tray } from "./tray/Tray.ts"

/**
 * shellServices picks the four fields below out by name and passes the rest to DeepLinks.layer as
 * its areas. A field added here goes there too unless it is picked out as well.
 */
export interface ShellParts extends DeepLinkAreas {
  readonly app: App
  readonly settings: SettingsStore
  readonly window: AppWindow
  readonly syncedStores: LocalSyncedStores
}

/** Everything around the main window, each service after those that it needs. */
export const shellServices = ({ app, settings, window, syncedStores, ...areas }: ShellParts) =>
  Layer.mergeAll(
    MainView.layer,
    SecondLaunches.layer,
    outboundLinks,
    revealLinkNotOpenedLayer
  ).pipe(
    Layer.provideMerge(DeepLinks.layer(areas)),
    Layer.provideMerge(Layer.merge(Navigation.layer, LinkOpener.layer(syncedStores))),
    Layer.provideMerge(Layer.merge(ExternalAppLaunch.layer, LinkOpenFeedback.layer)),
    Layer.provideMerge(MainWindow.layer(window)),
    Layer.provideMerge(
      Layer.mergeAll(
        Lifecycle.layer,
        AppRestart.layer,
        Tray.layer({ pictures: join(build.pagesFolder, "tray") })
      )
    ),
    Layer.provideMerge(
      Layer.merge(Layer.succeed(DesktopApp, app), Layer.succeed(Settings, settings))
    )
  )
