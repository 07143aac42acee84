import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"

const MAX_URL_CHARS = 500
const SCHEME = /^[a-z][a-z\d+.-]*:/i

/** A link's address as the page writes it, or null where the assistant should not go by it. */
export function linkAddress(href: string | null): string | null {
  // oxlint-disable-next-line no-control-regex -- parsers skip these characters, and readers don't
  if (!href || /[\u0000-\u001f\u007f]/.test(href)) return null
  const address = href.trim()
  if (!address) return null
  const hasScheme = SCHEME.test(address)
  if (hasScheme || address.startsWith("//")) {
    const url = URL.parse(hasScheme ? address : `https:${address}`)
    if (!url || !/^https?:$/.test(url.protocol) || url.username || url.password) return null
  }
  return clampUtf16(address, MAX_URL_CHARS)
}
