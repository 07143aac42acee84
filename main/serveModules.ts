import { Effect, Layer } from "effect"
import { join } from "node:path"
import type { App, Session } from "#desktop-shell"
import type { LocalSyncedStores } from "./base/synced-store/index.ts"
import { DESKTOP_APP_ORIGIN, type DesktopApp, type MainWindow } from "./desktop/shell/index.ts"
import { Coding } from "./work/code-backend/index.ts"
import { gitHost } from "./work/git/index.ts"
import type { LoginShell } from "./work/login-shell/index.ts"
import { OskaModuleHosts, resolveCodeSession, serveOskaModules } from "./work/modules/index.ts"
import { terminalHost } from "./work/terminals/index.ts"
import { filesHost } from "./work/workspace-files/index.ts"

export interface ServedModulesOptions {
  readonly app: App
  readonly syncedStores: LocalSyncedStores
}

/** The modules beside sessions, and the pages' ports to them. Every host joins here. */
export const serveModules = ({ app, syncedStores }: ServedModulesOptions) =>
  serveOskaModules({ app, origins: [DESKTOP_APP_ORIGIN] }).pipe(
    Layer.provideMerge(
      OskaModuleHosts.layer<LoginShell | DesktopApp | MainWindow>({
        hosts: [terminalHost, filesHost, gitHost],
        resolveSession: resolveCodeSession,
        syncedStores,
        folder: join(app.paths.userData, "modules")
      })
    )
  )

/** Coding, with the modules that follow its sessions and that its agents may use. */
export const codingWithModules = (options: {
  readonly app: App
  readonly service: Pick<Session, "fetch">
}) =>
  Layer.unwrap(
    Effect.map(OskaModuleHosts, ({ sessions: modules, agentTools: clientTools }) =>
      Coding.layer({ ...options, modules, clientTools })
    )
  )
