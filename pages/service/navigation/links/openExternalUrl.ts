import { parseWebUrl } from "#shared/desktop/links/index.ts"

/** Opens a web address in the user's browser. Nothing else is opened: it could start a program. */
export function openExternalUrl(href: string): void {
  const url = parseWebUrl(href)
  if (url) window.open(url, "_blank", "noopener,noreferrer")
}
