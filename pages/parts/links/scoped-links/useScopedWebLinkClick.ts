import type { MouseEvent } from "react"
import { resolveScopedWebLinkUrl } from "./resolveScopedWebLinkUrl.ts"
import {
  openScopedWebLinkWithFallback,
  useOptionalScopedWebLinkOpener
} from "./ScopedWebLinkOpener.ts"

/** Gives what takes the click on a link that opens in the app's own browser. True when it has taken it. */
export function useScopedWebLinkClick(): (event: MouseEvent, href: string | undefined) => boolean {
  const opener = useOptionalScopedWebLinkOpener()
  return (event, href) => {
    const url = opener && resolveScopedWebLinkUrl(event, href)
    if (!url || !href) return false
    event.preventDefault()
    openScopedWebLinkWithFallback(opener, url, href)
    return true
  }
}
