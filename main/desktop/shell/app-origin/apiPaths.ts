const apiPrefix = "/api/"
const codePrefix = "/api/code-"

/** Calls that the main process answers itself, about folders and sessions of this machine. */
export function isCodeAPIPath(pathname: string): boolean {
  return pathname.startsWith(codePrefix)
}

/** Calls that go on to the service. */
export function isProxiedAPIPath(pathname: string): boolean {
  return pathname.startsWith(apiPrefix) && !isCodeAPIPath(pathname)
}
