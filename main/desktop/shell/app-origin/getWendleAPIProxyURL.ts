import { DESKTOP_APP_HOST } from "../../../base/app/index.ts"
import { resolveServiceURL } from "../../../service/account/index.ts"
import { isProxiedAPIPath } from "./apiPaths.ts"

/** Where a call to the app origin goes on to, or null when it does not. The service's path stays. */
export function getWendleAPIProxyURL(requestURL: string, wendleURL: string): string | null {
  const { host, pathname, search } = new URL(requestURL)
  if (host !== DESKTOP_APP_HOST || !isProxiedAPIPath(pathname)) return null
  const target = resolveServiceURL(pathname.slice(1), { wendleURL })
  target.search = search
  return target.href
}
