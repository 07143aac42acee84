import type { App } from "#desktop-shell"
import { DesktopRpcs } from "#shared/rpc/DesktopRpcs.ts"
import { Layer } from "effect"
import { join } from "node:path"
import { ServiceClient } from "./account/index.ts"
import { installCodeCloudCache } from "./code-cloud-cache/index.ts"
import { QuerySync, querySyncRpcs } from "./query-sync/index.ts"
import { IpcPorts, serveRpcs } from "./rpc/index.ts"
import { DESKTOP_APP_ORIGIN, navigationRpcs } from "./shell/index.ts"
import { shortcutRpcs } from "./shortcuts/index.ts"
import { Sqlite } from "./storage/index.ts"

/** Answers what pages ask over their ports, with the services that the answers need. */
export const servePages = (app: App) =>
  serveRpcs(DesktopRpcs).pipe(
    Layer.provide([
      navigationRpcs,
      querySyncRpcs,
      shortcutRpcs,
      IpcPorts.layer({ app, origins: [DESKTOP_APP_ORIGIN] })
    ]),
    Layer.merge(installCodeCloudCache),
    Layer.provideMerge(QuerySync.layer),
    Layer.provide([
      ServiceClient.layer((url, init) => app.session.fetch(url, init)),
      Sqlite.layer(join(app.paths.userData, "databases"))
    ])
  )
