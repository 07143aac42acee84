import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { isTrustedWendleURL } from "../navigation/mainViewDestination.ts"

/** Whether the page cannot do without it: a script or a style sheet of the app or its service. */
export function isCriticalSubresource(rawURL: string): boolean {
  const url = URL.parse(rawURL)
  if (url?.protocol !== "https:" || !/\.(?:js|css)$/.test(url.pathname)) return false
  return url.origin === DESKTOP_APP_ORIGIN || isTrustedWendleURL(url)
}
