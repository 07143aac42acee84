import type { SettingsStore } from "../../../base/settings/index.ts"
import { readMainViewRoutes } from "./mainViewRoutes.ts"

/** The next start does not come back to where the main view is now. Gives the way to undo that. */
export function forgetLastPlace(settings: SettingsStore): () => void {
  const organizationId = settings.getSetting("lastOrganizationId")
  const routes = readMainViewRoutes(settings)
  const place = typeof organizationId === "string" ? routes.get(organizationId) : undefined
  if (typeof organizationId !== "string" || place === undefined) return () => {}
  routes.delete(organizationId)
  settings.setSetting("mainViewRoutes", Object.fromEntries(routes))
  return () => {
    const routesNow = readMainViewRoutes(settings)
    // It has gone on since.
    if (routesNow.has(organizationId)) return
    routesNow.set(organizationId, place)
    settings.setSetting("mainViewRoutes", Object.fromEntries(routesNow))
  }
}
