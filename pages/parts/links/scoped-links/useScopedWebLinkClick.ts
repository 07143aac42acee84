import type { MouseEvent } from "react"
import { openedInBrowserPanel } from "./openedInBrowserPanel.ts"
import { resolveScopedWebLinkUrl } from "./resolveScopedWebLinkUrl.ts"
import {
  openScopedWebLinkWithFallback,
  useOptionalScopedWebLinkOpener,
  type ScopedWebLinkOpener
} from "./ScopedWebLinkOpener.ts"

/**
 * Gives what takes the click on a link that opens in the app's own browser. True when it has taken it.
 * `trackOpen` hears what became of the link.
 */
export function useScopedWebLinkClick(
  trackOpen: (open: ReturnType<typeof openedInBrowserPanel>) => void
): (event: MouseEvent, href: string | undefined) => boolean {
  const opener = useOptionalScopedWebLinkOpener()
  return (event, href) => {
    const url = opener && resolveScopedWebLinkUrl(event, href)
    if (!url || !href) return false
    event.preventDefault()
    const openAndTrack: ScopedWebLinkOpener = async (address) => {
      const outcome = await opener(address)
      trackOpen(openedInBrowserPanel(outcome))
      return outcome
    }
    openScopedWebLinkWithFallback(openAndTrack, url, href)
    return true
  }
}
