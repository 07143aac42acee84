/*
 * Sends moves of the window to the desktop, with two exceptions: "/logout" runs `signOut`, and a
 * refresh reloads the document. Callers do not wait, so a failed move is only reported.
 */
import { getDesktopAPI } from "../../../base/desktop-api/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"

/** Moves the whole window, for code that also runs outside of this app's router. */
export interface HostNavigation {
  readonly push: (href: string) => void
  readonly replace: (href: string) => void
  readonly refresh: () => void
}

export function createDesktopHostNavigation(signOut: () => Promise<void>): HostNavigation {
  const go = (method: "push" | "replace") => (href: string) => {
    const target = href === "/" ? "/work" : href
    // Without a desktop API nothing moves, but signing out still works.
    const gone = href === "/logout" ? signOut() : getDesktopAPI()?.navigateApp(target, method)
    gone?.catch((error: unknown) => captureException(error))
  }
  return { push: go("push"), replace: go("replace"), refresh: () => location.reload() }
}
