/** Where the service's own pages take a browser that comes back from a sign-in, and open the app. */
const CONNECTOR_AUTH_DESKTOP_CALLBACK_PATH = "/connections/oauth/desktop"
const CONNECTOR_QUERY_PARAM = "connector"
/** Makes a page look once whether its connector is connected now. */
export const CONNECTION_CHECK_SEARCH_PARAM = "connection_check"

interface DesktopCallback {
  /** The service's web address. */
  readonly remoteWendleUrl: string | null | undefined
  /** Where the app goes on. */
  readonly returnPath?: string | undefined
  /** Of links into this build of the app. */
  readonly scheme: string
}

export function buildConnectorAuthDesktopCallbackUrl({
  remoteWendleUrl,
  returnPath,
  scheme
}: DesktopCallback): string {
  if (!remoteWendleUrl) {
    throw new Error("NEXT_PUBLIC_WENDLE_URL is required for Desktop connector OAuth")
  }
  const service = new URL(remoteWendleUrl)
  if (service.protocol !== "https:") {
    throw new Error("Desktop connector OAuth requires an HTTPS Wendle URL")
  }
  const callback = new URL(CONNECTOR_AUTH_DESKTOP_CALLBACK_PATH, service)
  callback.searchParams.set("scheme", scheme)
  if (returnPath) callback.searchParams.set("return_to", toPath(new URL(returnPath, service)))
  return callback.href
}

/** Names the connector in the address, if it is one. */
export function buildConnectorRedirectUrl(currentUrl: string, connectorName: string): string {
  const url = URL.parse(currentUrl)
  url?.searchParams.set(CONNECTOR_QUERY_PARAM, connectorName)
  return url?.href ?? currentUrl
}

export const withConnectionCheckParam = (url: string): string =>
  withTrueSearchParam(url, CONNECTION_CHECK_SEARCH_PARAM)

/** Gives path, query and fragment. */
export function withTrueSearchParam(url: string, key: string): string {
  const parsed = new URL(url, "https://app.invalid")
  parsed.searchParams.set(key, "true")
  return toPath(parsed)
}

const toPath = ({ pathname, search, hash }: URL): string => pathname + search + hash
