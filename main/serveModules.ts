/*
 * Builds two layers that share the module hosts. The first serves terminals, files, git and the
 * browser to pages of the app's own origin, and keeps `OskaModuleHosts` in its output. The second
 * takes the sessions and agent tools from `OskaModuleHosts` and hands them to coding, so it can
 * only be built where the first one's output is provided.
 */
import { Effect, Layer } from "effect"
import { join } from "node:path"
import type { App, Session } from "#desktop-shell"
import { makeOskaModuleSettingsStore } from "#shared/desktop/modules/index.ts"
import { DESKTOP_APP_ORIGIN } from "./base/app/index.ts"
import type { LocalSyncedStores } from "./base/synced-store/index.ts"
import { Coding } from "./coding/code-backend/index.ts"
import { Downloads } from "./desktop/downloads/index.ts"
import {
  BrowserAccount,
  makeBrowserAdapter,
  makeBrowserHost,
  type BrowserServices
} from "./panels/agent-browser/index.ts"
import { gitHost } from "./panels/git/index.ts"
import {
  OskaModuleHosts,
  PanelKeys,
  resolveCodeSession,
  serveOskaModules
} from "./panels/modules/index.ts"
import { takeOverLegacySettings, terminalHost } from "./panels/terminals/index.ts"
import { filesHost } from "./panels/workspace-files/index.ts"
import type { LoginShell } from "./work/login-shell/index.ts"

export interface ServedModulesOptions {
  readonly app: App
  readonly syncedStores: LocalSyncedStores
}

/** The modules beside sessions, and the pages' ports to them. Every host joins here. */
export const serveModules = ({ app, syncedStores }: ServedModulesOptions) => {
  // One settings store for both the takeover of legacy settings and the browser host. The takeover
  // runs as soon as this function is called, before a host is built that might read the settings.
  const settings = makeOskaModuleSettingsStore(syncedStores.getLocalSyncedStore)
  takeOverLegacySettings(settings)
  // Each `provideMerge` feeds what stands above it, so the hosts can use the account, downloads
  // and keys of the last line, and callers still get them all.
  return serveOskaModules({ app, origins: [DESKTOP_APP_ORIGIN] }).pipe(
    Layer.provideMerge(
      OskaModuleHosts.layer<LoginShell | BrowserServices>({
        hosts: [
          terminalHost,
          filesHost,
          gitHost,
          makeBrowserHost({ makeAdapter: makeBrowserAdapter, settings })
        ],
        resolveSession: resolveCodeSession,
        syncedStores,
        folder: join(app.paths.userData, "modules")
      })
    ),
    Layer.provideMerge(Layer.mergeAll(BrowserAccount.layer, Downloads.layer(app), PanelKeys.layer))
  )
}

/** Coding, with the modules that follow its sessions and that its agents may use. */
export const codingWithModules = (options: {
  readonly app: App
  readonly service: Pick<Session, "fetch">
  readonly syncedStores: LocalSyncedStores
}) =>
  Layer.unwrap(
    Effect.map(OskaModuleHosts, ({ sessions: modules, agentTools: clientTools }) =>
      Coding.layer({ ...options, modules, clientTools })
    )
  )
