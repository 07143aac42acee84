import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { isProxiedAPIPath, isCodeAPIPath } from "./apiPaths.ts"
import { hasTraversal, isAppOriginAssetPath } from "./isAppOriginAssetPath.ts"

export function getDesktopAppURL(): string {
  return `${DESKTOP_APP_ORIGIN}/`
}

/** Whether the address is a page of the app: everything on its origin that is no file and no call. */
export function isDesktopAppRoute({ origin, pathname, username, password }: URL): boolean {
  return (
    origin === DESKTOP_APP_ORIGIN &&
    !username &&
    !password &&
    !isProxiedAPIPath(pathname) &&
    !isCodeAPIPath(pathname) &&
    !hasTraversal(pathname) &&
    !isAppOriginAssetPath(pathname, { dev: false })
  )
}

/** A stored or handed-over address as a page of the app, or null. */
export function readDesktopRoute(raw: unknown): URL | null {
  const url = typeof raw === "string" ? URL.parse(raw) : null
  return url && isDesktopAppRoute(url) ? url : null
}

export function isDesktopAppDocument(url: string): boolean {
  return readDesktopRoute(url) !== null
}
