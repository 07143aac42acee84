import { isBlockedBrowserNetworkUrl } from "./isBlockedBrowserNetworkUrl.ts"
import { parseWebUrl } from "./webUrl.ts"

/**
 * An address that somebody else than the user may open in the app's browser, or null. A name and a
 * password in it could show another site than the one that opens.
 */
export function programmaticBrowserUrl(input: string): URL | null {
  const url = parseWebUrl(input)
  const isOpen = url && !url.username && !url.password && !isBlockedBrowserNetworkUrl(url.href)
  return isOpen ? url : null
}
