import type { RequestSource, Session } from "#desktop-shell"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { isCodeAPIPath, isProxiedAPIPath } from "./apiPaths.ts"
import { isDesktopAppDocument } from "./desktopApp.ts"

/** Lets calls leave from the app's own pages only; an embedded page speaks for nobody. */
export function guardAppOriginAPIRequests(session: Session): void {
  session.beforeRequest(`${DESKTOP_APP_ORIGIN}/api/*`, ({ url, source }) =>
    mayCallAPI(new URL(url).pathname, source) ? "allow" : "cancel"
  )
}

export function mayCallAPI(pathname: string, source: RequestSource | null): boolean {
  // A sandboxed frame gives the address of the page around it for its own.
  const isFromApp = source?.origin === DESKTOP_APP_ORIGIN
  if (isCodeAPIPath(pathname)) {
    return isFromApp && source.documentURL !== null && isDesktopAppDocument(source.documentURL)
  }
  return !isProxiedAPIPath(pathname) || isFromApp
}
