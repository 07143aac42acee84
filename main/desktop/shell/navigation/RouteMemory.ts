import type { LandingResult } from "#shared/desktop/navigation/rpc.ts"
import { readDesktopRoute } from "../app-origin/desktopApp.ts"
import type { SettingsStore } from "../settings/SettingsStore.ts"
import { pathOf } from "./mainViewDestination.ts"
import { readMainViewRoutes } from "./mainViewRoutes.ts"

/** Whatever ends the app, the view comes back to where it was at most a second before. */
const LAST_ROUTE_WRITE_DEBOUNCE_MS = 250

/** A page that a link asked for before the user could enter it. */
interface HeldLaunch {
  readonly path: string
  /** The first one that was entered since. */
  readonly organizationId?: string
}

/** Where the main view was last in each organization. */
export class RouteMemory {
  #settings: SettingsStore
  #heldLaunch: HeldLaunch | null = null

  constructor(settings: SettingsStore) {
    this.#settings = settings
  }

  holdLaunchPath(path: string): void {
    this.#heldLaunch = { path }
  }

  /** Hears of every navigation of the main view. `inPage` tells those without a load. */
  rememberMainViewRoute(rawURL: string, { inPage }: { readonly inPage: boolean }): void {
    const route = readDesktopRoute(rawURL)
    const organizationId = this.#settings.getSetting("lastOrganizationId")
    if (!route || typeof organizationId !== "string") return
    if (inPage) this.#heldLaunch = null
    const remembered = readMainViewRoutes(this.#settings).get(organizationId)
    // A page may load before it knows whose it is, so a load says nothing of a new organization.
    if (route.href === remembered || (!inPage && remembered === undefined)) return
    this.#settings.setSettingDebounced(
      "mainViewRoutes",
      this.#routesWith(organizationId, route.href),
      LAST_ROUTE_WRITE_DEBOUNCE_MS
    )
  }

  /** Where the page goes now that its user is in this organization. */
  enterOrganization(organizationId: string): LandingResult {
    const landing = this.#landInOrganization(organizationId)
    const launch = this.#heldLaunch
    if (!launch) return landing
    if (launch.organizationId !== undefined && launch.organizationId !== organizationId) {
      this.#heldLaunch = null
      return landing
    }
    // It stays until the page has gone there, which may take more than one try.
    this.#heldLaunch = { ...launch, organizationId }
    return { status: "open", path: launch.path }
  }

  #landInOrganization(organizationId: string): LandingResult {
    const settings = this.#settings
    const previous = settings.getSetting("lastOrganizationId")
    if (previous !== organizationId) settings.setSetting("lastOrganizationId", organizationId)
    const remembered = readDesktopRoute(readMainViewRoutes(settings).get(organizationId))
    if (!remembered && this.#adoptLegacyRoute(organizationId)) return { status: "stay" }
    settings.deleteSetting("lastMainViewURL")
    if (!remembered) return { status: "new" }
    if (previous === organizationId) return { status: "stay" }
    return { status: "open", path: pathOf(remembered) }
  }

  /** Older versions knew one route, and of no organization. */
  #adoptLegacyRoute(organizationId: string): boolean {
    const route = readDesktopRoute(this.#settings.getSetting("lastMainViewURL"))
    if (!route) return false
    this.#settings.setSetting("mainViewRoutes", this.#routesWith(organizationId, route.href))
    this.#settings.deleteSetting("lastMainViewURL")
    return true
  }

  #routesWith(organizationId: string, url: string): Readonly<Record<string, unknown>> {
    return Object.fromEntries(readMainViewRoutes(this.#settings).set(organizationId, url))
  }
}
