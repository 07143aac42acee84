import { Layer } from "effect"
import { followServerSettings } from "./followServerSettings.ts"
import { ServerSettings } from "./ServerSettings.ts"
import { setupSettingsIPC } from "./setupSettingsIPC.ts"

export { ServerSettings }

export const serverSettings = Layer.merge(followServerSettings, setupSettingsIPC).pipe(
  Layer.provideMerge(ServerSettings.layer)
)
