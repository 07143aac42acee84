const ABSOLUTE_URL_REGEX = /^[a-z][a-z\d+.-]*:/i
const CONNECTOR_DEBUGGER_SERVER_URL_PARAM = "server_url"
/** Lets an address without a host be read. It never shows. */
const PLACEHOLDER_ORIGIN = "https://app.invalid"

const SENSITIVE_QUERY_PARAM_NAMES: ReadonlySet<string> = new Set([
  "access_token",
  "api-key",
  "api_key",
  "apikey",
  "auth",
  "authorization",
  "client_secret",
  "code",
  "credential",
  "credentials",
  "id_token",
  "key",
  "pass",
  "password",
  "refresh_token",
  "secret",
  "session",
  "sig",
  "signature",
  "token"
])

interface DebuggerLink {
  readonly debuggerPath: string
  readonly serverUrl?: string | undefined
}

/** Where a connector's server can be tried out by hand. */
export function buildConnectorDebuggerUrl({ debuggerPath, serverUrl }: DebuggerLink): string {
  const url = new URL(debuggerPath, PLACEHOLDER_ORIGIN)
  if (serverUrl) {
    url.searchParams.set(CONNECTOR_DEBUGGER_SERVER_URL_PARAM, stripServerUrlCredentials(serverUrl))
  }
  return ABSOLUTE_URL_REGEX.test(debuggerPath) ? url.href : url.pathname + url.search + url.hash
}

/** Addresses are seen by many: in histories, in logs, over a shoulder. */
export function stripServerUrlCredentials(serverUrl: string): string {
  const url = URL.parse(serverUrl)
  if (!url) return serverUrl
  url.username = ""
  url.password = ""
  url.hash = ""
  // Part by part: a change through `searchParams` writes all others anew.
  url.search = url.search.slice(1).split("&").filter(isHarmless).join("&")
  return url.href
}

const isHarmless = (part: string): boolean =>
  ![...new URLSearchParams(part).keys()].some((name) =>
    SENSITIVE_QUERY_PARAM_NAMES.has(name.toLowerCase())
  )
