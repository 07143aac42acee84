import {
  getOpenLinksTargetReader,
  isBlockedBrowserNetworkUrl,
  isLocalAddress,
  parseWebUrl
} from "#shared/desktop/links/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { linkClickTarget, resolveOpenTarget } from "./resolveOpenTarget.ts"

type LinkEvent = Parameters<typeof linkClickTarget>[0] & { readonly defaultPrevented: boolean }

/** The address, when a click on its link is meant for the app's own browser. */
export function resolveScopedWebLinkUrl(
  event: LinkEvent,
  href: string | undefined,
  setting = getOpenLinksTargetReader(getLocalSyncedStore).getSnapshotTarget()
): URL | null {
  const click = linkClickTarget(event)
  if (event.defaultPrevented || !href || click === "native") return null
  const url = parseWebUrl(href)
  // Links to this machine go their usual way.
  if (!url || (isLocalAddress(url.hostname) && !isBlockedBrowserNetworkUrl(href))) return null
  return resolveOpenTarget(url, click, setting) === "app" ? url : null
}
