/*
 * Sends a web address to the scoped opener or outside the app, by the setting as it stands when
 * the address is opened.
 */
import { getOpenLinksTargetReader, isWebUrl } from "#shared/desktop/links/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"
import { resolveOpenTarget } from "./resolveOpenTarget.ts"
import { useOptionalScopedWebLinkOpener } from "./ScopedWebLinkOpener.ts"

/** Gives what opens a web address where the user wants it. Anything else it leaves alone. */
export function useScopedWebAddressOpener(): (url: URL) => Promise<void> {
  const opener = useOptionalScopedWebLinkOpener()
  return async (url) => {
    if (!isWebUrl(url)) return
    const setting = getOpenLinksTargetReader(getLocalSyncedStore).getSnapshotTarget()
    if (!opener || resolveOpenTarget(url, "plain", setting) === "external") {
      openExternalUrl(url.href)
      return
    }
    const { _tag } = await opener(url)
    // The opener may decline. Only then does the address go outside, so that it does not open
    // twice.
    if (_tag === "Fallback") openExternalUrl(url.href)
  }
}
