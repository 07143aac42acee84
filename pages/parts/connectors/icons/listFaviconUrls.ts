/** Gives the icon of a site for its domain and a size. */
const GOOGLE_FAVICON_URL = "https://www.google.com/s2/favicons"

interface FaviconRequest {
  readonly hostname: string
  /** What the site itself says of its icon. */
  readonly faviconUrl?: string | null | undefined
  /** In pixels, as it is drawn. */
  readonly size: number
}

/** Where the icon of a site may be: its own address first, then that of each wider domain. */
export function listFaviconUrls({ hostname, faviconUrl, size }: FaviconRequest): readonly string[] {
  // Screens have up to two pixels, and more, for each of ours.
  const requestedSize = size <= 32 ? 64 : 256
  const labels = hostname.split(".")
  const domains = labels
    .slice(0, Math.max(1, labels.length - 1))
    .map((_, position) => labels.slice(position).join("."))
  const ofDomains = domains
    .filter(Boolean)
    .map(
      (domain) => `${GOOGLE_FAVICON_URL}?domain=${encodeURIComponent(domain)}&sz=${requestedSize}`
    )
  return faviconUrl ? [withSize(faviconUrl, requestedSize), ...ofDomains] : ofDomains
}

const withSize = (url: string, size: number): string =>
  url.startsWith(`${GOOGLE_FAVICON_URL}?`) ? url.replace(/([?&]sz=)[^&#]*/, `$1${size}`) : url
