/*
 * Reads the session id out of an address, where a failure at any step, from parsing to decoding,
 * gives null.
 */
import { isTrustedWendleURL } from "../navigation/mainViewDestination.ts"
import { isDesktopAppRoute } from "./desktopApp.ts"

const sessionPath = /^\/code\/([^/]+)\/([^/]+)$/

/** The code session that a page's address shows, or null. */
export function sessionIdFromUrl(rawUrl: string): string | null {
  const url = URL.parse(rawUrl)
  if (!url || url.username || url.password) return null
  if (!isDesktopAppRoute(url) && !isTrustedWendleURL(url)) return null
  const [, project, session] = sessionPath.exec(url.pathname) ?? []
  if (!project || !session) return null
  try {
    // The result is dropped: the call is here because it throws on a malformed escape such as
    // "%E0".
    decodeURIComponent(project)
    return decodeURIComponent(session)
  } catch {
    return null
  }
}
