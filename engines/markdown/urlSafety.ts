/**
 * The one gate for addresses that a model wrote: the URL as it came, or null when it must not be used.
 * `allowUrl` accepts further forms; it gets the trimmed URL and is never asked about a dangerous one.
 */
export function sanitizeMarkdownUrl(
  url: string | null | undefined,
  allowUrl?: (url: string) => boolean
): string | null {
  const trimmed = url?.trim()
  if (!url || !trimmed || isDangerousMarkdownUrl(trimmed)) return null
  return allowUrl?.(trimmed) || isSafeMarkdownUrl(trimmed) ? url : null
}

const safeSchemes = new Set(["http", "https", "mailto", "irc", "ircs", "xmpp"])

/** The URL is relative or has a scheme that only opens a page, a message or a chat. */
export function isSafeMarkdownUrl(url: string): boolean {
  const colonIndex = url.indexOf(":")
  if (colonIndex < 0 || hasEarlierUrlBoundary(url, colonIndex)) return true
  return safeSchemes.has(url.slice(0, colonIndex).toLowerCase())
}

/** The colon stands in a path, a query or a fragment, not after a scheme. */
function hasEarlierUrlBoundary(url: string, colonIndex: number): boolean {
  return /[/?#]/.test(url.slice(0, colonIndex))
}

/**
 * The URL could run a script. Browsers leave out control characters and line breaks in a scheme, so they
 * are left out here too. Pictures that hold no script may come as data.
 */
function isDangerousMarkdownUrl(url: string): boolean {
  const address = url.replace(/[\0-\x20\x7f-\x9f\u200b-\u200f\u2028-\u202f\ufeff]/g, "")
  if (/^data:image\/(?:avif|gif|jpeg|png|webp)[;,]/i.test(address)) return false
  return /^(?:javascript|vbscript|data):/i.test(address)
}

/** An address of an app, a message and so on: complete, but nothing that a browser opens as a page. */
export function isNonWebAbsoluteUrl(href: string): boolean {
  const scheme = /^([a-z][a-z\d+.-]*):/i.exec(href.trim())?.[1]?.toLowerCase()
  return scheme !== undefined && scheme !== "http" && scheme !== "https"
}
