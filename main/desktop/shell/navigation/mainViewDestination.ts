import { matchSurfaceRoute } from "#shared/desktop/navigation/index.ts"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { getResolvedDesktopConfig } from "../../../service/account/index.ts"
import { getDesktopAppURL, isDesktopAppRoute } from "../app-origin/desktopApp.ts"

/** Where an address leads: to a page that the main view can show, or out of the app. */
export interface Destination {
  readonly kind: "bundled-app" | "external"
  readonly url: URL
}

/** Pages that the service's website has and the app has not. */
const WENDLE_WEB_PAGES = ["/admin", "/billing", "/privacy", "/terms"]

export function classifyMainViewDestination(
  rawURL: string,
  baseURL = getDesktopAppURL()
): Destination | null {
  const url = URL.parse(rawURL, baseURL)
  if (!url) return null
  if (isDesktopAppRoute(url)) return { kind: "bundled-app", url }
  if (isTrustedWendleURL(url) && matchSurfaceRoute(url.pathname)) {
    return { kind: "bundled-app", url: new URL(pathOf(url), DESKTOP_APP_ORIGIN) }
  }
  return { kind: "external", url }
}

/** Where a link of the main view leads. Null when it leads nowhere, like one to a file of the app. */
export function resolveMainViewLink(href: string): Destination | null {
  const destination = classifyMainViewDestination(href)
  if (!destination) return null
  const { wendleURL } = getResolvedDesktopConfig()
  const webPage = toWendleWebURL(destination.url, wendleURL)
  if (webPage) return { kind: "external", url: webPage }
  const isLost = destination.kind === "external" && destination.url.origin === DESKTOP_APP_ORIGIN
  return isLost ? null : destination
}

/** The website's address for a link to one of its pages that was written as a link of the app. */
function toWendleWebURL(url: URL, wendleURL: string): URL | null {
  const isWebPage = WENDLE_WEB_PAGES.some(
    (page) => url.pathname === page || url.pathname.startsWith(`${page}/`)
  )
  return isWebPage && isDesktopAppRoute(url)
    ? new URL(pathOf(url), new URL(wendleURL).origin)
    : null
}

/** Whether the address belongs to the service that the app is configured for. */
export function isTrustedWendleURL({ origin }: URL): boolean {
  return origin === new URL(getResolvedDesktopConfig().wendleURL).origin
}

/** With query and fragment. Of several slashes one stays: two would begin with a host. */
export function pathOf({ pathname, search, hash }: URL): string {
  return `${pathname.replace(/^\/+/, "/")}${search}${hash}`
}
