import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SettingsStore } from "../settings/SettingsStore.ts"

/** The last address of the main view in each organization, by the organization's id. */
export function readMainViewRoutes(settings: SettingsStore): Map<string, unknown> {
  const routes = settings.getSetting("mainViewRoutes")
  return new Map(isRecord(routes) ? Object.entries(routes) : [])
}
