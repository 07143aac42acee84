import { isBlockedBrowserNetworkUrl, isWebUrl } from "#shared/desktop/links/index.ts"

/** Whether a page of the browser may be there. All other addresses belong to other programs, or to nobody. */
export function isBrowserNavigationUrl(address: string): boolean {
  if (address === "about:blank") return true
  const url = URL.parse(address)
  if (!url) return false
  // A file that a page has made, such as a PDF, is a page of its own.
  if (url.protocol === "blob:") return /^https?:/.test(url.pathname)
  return isWebUrl(url) && !isBlockedBrowserNetworkUrl(address)
}

/** The same for a frame in a page, which can also hold what the page has written itself. */
export function isBrowserSubframeUrl(address: string): boolean {
  return (
    /^(?:about:(?:blank|srcdoc)\b|data:|blob:)/.test(address) || isBrowserNavigationUrl(address)
  )
}
