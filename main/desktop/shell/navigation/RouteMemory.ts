import type { LandingResult } from "#shared/desktop/navigation/rpc.ts"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { readDesktopRoute } from "../app-origin/desktopApp.ts"
import { pathOf } from "./mainViewDestination.ts"
import { readLastPlace, readMainViewRoutes } from "./mainViewRoutes.ts"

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
  /** Where the view was when it last told. */
  #currentURL: string | null = null

  constructor(settings: SettingsStore) {
    this.#settings = settings
  }

  holdLaunchPath(path: string): void {
    this.#heldLaunch = { path }
  }

  /** Hears of every navigation of the main view. `inPage` tells those without a load. */
  rememberMainViewRoute(rawURL: string, { inPage }: { readonly inPage: boolean }): void {
    // After a sign-in the page's router names its place anew, and has gone nowhere.
    const hasMoved = rawURL !== this.#currentURL
    this.#currentURL = rawURL
    const route = readDesktopRoute(rawURL)
    const organizationId = this.#settings.getSetting("lastOrganizationId")
    if (!route || typeof organizationId !== "string") return
    const isAtLaunch = pathOf(route) === this.#heldLaunch?.path
    // Home only leads on. A page that begins anew for another account comes by there, and asks where to go.
    const isElsewhere = hasMoved && route.pathname !== "/"
    if (inPage && (isElsewhere || isAtLaunch)) this.#heldLaunch = null
    const routes = readMainViewRoutes(this.#settings)
    const remembered = routes.get(organizationId)
    // A page may load before it knows whose it is, so a load says nothing of a new organization.
    if (!inPage && remembered === undefined) return
    const place = readLastPlace(rawURL)
    if (place) routes.set(organizationId, place.href)
    // Whoever follows a link out of a page that is elsewhere does not want to come back to that page.
    else if (readDesktopRoute(remembered)?.pathname === route.pathname)
      routes.delete(organizationId)
    if (routes.get(organizationId) === remembered) return
    this.#settings.setSettingDebounced(
      "mainViewRoutes",
      Object.fromEntries(routes),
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
    const remembered = readLastPlace(readMainViewRoutes(settings).get(organizationId))
    if (!remembered && this.#adoptLegacyRoute(organizationId)) return { status: "stay" }
    settings.deleteSetting("lastMainViewURL")
    if (!remembered) return { status: "new" }
    if (previous === organizationId) return { status: "stay" }
    return { status: "open", path: pathOf(remembered) }
  }

  /** Older versions knew one route, and of no organization. */
  #adoptLegacyRoute(organizationId: string): boolean {
    const place = readLastPlace(this.#settings.getSetting("lastMainViewURL"))
    if (!place) return false
    const routes = readMainViewRoutes(this.#settings).set(organizationId, place.href)
    this.#settings.setSetting("mainViewRoutes", Object.fromEntries(routes))
    this.#settings.deleteSetting("lastMainViewURL")
    return true
  }
}
