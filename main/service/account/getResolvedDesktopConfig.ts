import { runtimeConfig, type DesktopConfig } from "./server/RuntimeConfig.ts"

/** Of the server that the app belongs to until it ends. */
export function getHomeDesktopConfig(): DesktopConfig {
  return runtimeConfig.home
}

/** Of the server in use, which may be the open organization's own. */
export function getResolvedDesktopConfig(): DesktopConfig {
  return runtimeConfig.resolved
}
