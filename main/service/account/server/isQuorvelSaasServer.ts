import { isSaasWendleHost } from "./hostedService.ts"
import { runtimeConfig } from "./RuntimeConfig.ts"

/** Whether the app uses the service that everybody can use, and not a company's own. */
export function isQuorvelSaasServer(): boolean {
  const home = URL.parse(runtimeConfig.home.wendleURL)
  return home !== null && isSaasWendleHost(home.hostname)
}
