import { getLastPlaceQuery } from "#shared/desktop/navigation/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { readDesktopRoute } from "../app-origin/desktopApp.ts"

/** The last address of the main view in each organization, by the organization's id. */
export function readMainViewRoutes(settings: SettingsStore): Map<string, unknown> {
  const routes = settings.getSetting("mainViewRoutes")
  return new Map(isRecord(routes) ? Object.entries(routes) : [])
}

/** An address as a place to come back to, or null. Older versions stored addresses that are none. */
export function readLastPlace(raw: unknown): URL | null {
  const route = readDesktopRoute(raw)
  const query = route && getLastPlaceQuery(route.pathname, route.search)
  if (!route || query === null) return null
  route.search = query
  return route
}
