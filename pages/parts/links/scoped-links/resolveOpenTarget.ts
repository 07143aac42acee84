import { isLocalAddress, isWebUrl } from "#shared/desktop/links/index.ts"
import type { OpenLinksTarget } from "#shared/desktop/links/open-links/openLinksTarget.ts"

/** "native" is left to the page, and "other" asks for the other place than a plain click. */
export type LinkClickTarget = "native" | "plain" | "other"

type LinkClick = Pick<MouseEvent, "button" | "altKey" | "ctrlKey" | "metaKey" | "shiftKey">

export function linkClickTarget({
  button,
  altKey,
  ctrlKey,
  metaKey,
  shiftKey
}: LinkClick): LinkClickTarget {
  if (button > 1 || altKey) return "native"
  return button === 1 || ctrlKey || metaKey || shiftKey ? "other" : "plain"
}

/** Where a web link opens: in the app's own browser, or in the user's. */
export function resolveOpenTarget(
  url: URL,
  click: Exclude<LinkClickTarget, "native">,
  setting: OpenLinksTarget
): "app" | "external" | "not_web" {
  if (!isWebUrl(url)) return "not_web"
  const local = isLocalAddress(url.hostname) ? "app" : "external"
  const plain = setting === "local" ? local : setting
  if (click === "plain") return plain
  return plain === "app" ? "external" : "app"
}
