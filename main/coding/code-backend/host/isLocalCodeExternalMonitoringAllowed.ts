import type { ServiceSettings } from "#shared/service/settings.ts"
import { isQuorvelSaasServer } from "../../../service/account/index.ts"

/** Whether the runtime may tell its makers of its work: a company's own server keeps that to itself. */
export async function isLocalCodeExternalMonitoringAllowed(
  readFetchedSettings: () => Promise<ServiceSettings | null>
): Promise<boolean> {
  if (!isQuorvelSaasServer()) return false
  try {
    return (await readFetchedSettings())?.externalMonitoringEnabled.value === true
  } catch {
    return false
  }
}
