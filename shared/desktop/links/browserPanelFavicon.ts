import { isWebUrl } from "./webUrl.ts"

/**
 * The address of a page's icon, if the app may show it, or null. The app's own page loads it: it must reach
 * neither what runs on this machine, except for the page that runs there itself, nor plain connections.
 */
export function browserPanelFavicon(pageUrl: string, faviconUrl: string | null): string | null {
  const url = faviconUrl === null ? null : URL.parse(faviconUrl)
  return url && mayShow(pageUrl, url) ? faviconUrl : null
}

function mayShow(pageUrl: string, url: URL): boolean {
  if (url.protocol === "data:") return url.pathname.startsWith("image/")
  if (!isWebUrl(url)) return false
  if (isLoopbackHost(url.hostname)) return url.origin === URL.parse(pageUrl)?.origin
  return url.protocol === "https:"
}

function isLoopbackHost(hostname: string): boolean {
  const host = hostname.replace(/\.$/, "")
  return (
    host === "localhost" ||
    host.endsWith(".localhost") ||
    host.startsWith("127.") ||
    host === "[::1]" ||
    // 127.0.0.0/8 as IPv6.
    host.startsWith("[::ffff:7f")
  )
}
