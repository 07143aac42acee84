import { browserPanelFavicon } from "#shared/desktop/links/index.ts"
import { DESKTOP_APP_ORIGIN } from "../../../../base/app/index.ts"

/** An answer that a page is about to get. */
export interface ReceivedHeaders {
  readonly url: string
  readonly initiatorOrigin: string | null
  readonly resourceType: string
  readonly statusCode: number
  readonly responseHeaders: Readonly<Record<string, readonly string[]>>
}

const redirects = new Set([301, 302, 303, 307, 308])

/** Whether a picture of the app's own pages leads on to where no icon may come from. */
export function blocksBundledImageRedirect(details: ReceivedHeaders): boolean {
  const { url, initiatorOrigin, resourceType, statusCode, responseHeaders } = details
  const isOurs = initiatorOrigin === DESKTOP_APP_ORIGIN && resourceType === "image"
  if (!isOurs || !redirects.has(statusCode)) return false
  const [, values] =
    Object.entries(responseHeaders).find(([name]) => name.toLowerCase() === "location") ?? []
  const location = values?.[0]
  if (location === undefined) return false
  const target = URL.parse(location, url)
  return !target || browserPanelFavicon(url, target.href) === null
}
