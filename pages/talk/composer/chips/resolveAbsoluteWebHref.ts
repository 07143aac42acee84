import { parseWebUrl } from "#shared/desktop/links/index.ts"

/** The address when it is complete and leads to the web. One without a scheme gets the safe one. */
export function resolveAbsoluteWebHref(href: string | null | undefined): string | undefined {
  if (!href) return undefined
  const address = href.startsWith("//") ? `https:${href}` : href
  return parseWebUrl(address) ? address : undefined
}
