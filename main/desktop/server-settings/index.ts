import { Layer } from "effect"
import { followServerSettings } from "./followServerSettings.ts"
import { ServerSettings } from "./ServerSettings.ts"
import { setupSettingsIPC } from "./setupSettingsIPC.ts"

export { monitoringAnswers, type MonitoringAnswer } from "./externalMonitoring.ts"
export { isLocalCodeExternalMonitoringAllowed } from "./isLocalCodeExternalMonitoringAllowed.ts"
export { ServerSettings }

/** Keeps them as the service tells them, and answers the pages. */
export const serverSettings = Layer.merge(followServerSettings, setupSettingsIPC)
