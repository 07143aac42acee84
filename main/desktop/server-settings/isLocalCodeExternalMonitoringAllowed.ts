import type { ServiceSettings } from "#shared/service/settings.ts"
import { isQuorvelSaasServer } from "../../service/account/index.ts"

/**
 * Whether the makers may be told what happens on this machine: a company's own server keeps that to itself. Null
 * while the service hasn't said.
 */
export function isExternalMonitoringAllowed(settings: ServiceSettings | null): boolean | null {
  if (!isQuorvelSaasServer()) return false
  return settings && settings.externalMonitoringEnabled.value
}

/** Whether the runtime may tell its makers of its work. */
export async function isLocalCodeExternalMonitoringAllowed(
  readFetchedSettings: () => Promise<ServiceSettings | null>
): Promise<boolean> {
  try {
    return isExternalMonitoringAllowed(await readFetchedSettings()) === true
  } catch {
    return false
  }
}
