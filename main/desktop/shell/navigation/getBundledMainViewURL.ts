import type { SettingsStore } from "../../../base/settings/index.ts"
import { getDesktopAppURL } from "../app-origin/desktopApp.ts"
import { readLastPlace, readMainViewRoutes } from "./mainViewRoutes.ts"

/** The first address of the main view: where the last organization was left, else the app's root. */
export function getBundledMainViewURL(settings: SettingsStore): string {
  const organizationId = settings.getSetting("lastOrganizationId")
  const routes = readMainViewRoutes(settings)
  const remembered = typeof organizationId === "string" && routes.get(organizationId)
  const place = readLastPlace(remembered || settings.getSetting("lastMainViewURL"))
  return place?.href ?? getDesktopAppURL()
}
