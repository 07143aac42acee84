/** In lower case, without the signs between their words. */
const credentialParameterNames = new Set([
  "accesskey",
  "accesstoken",
  "apikey",
  "apitoken",
  "auth",
  "authtoken",
  "bearer",
  "clientsecret",
  "idtoken",
  "password",
  "passwd",
  "pwd",
  "refreshtoken",
  "secret",
  "sessiontoken",
  "token",
  "xapikey"
])

/** Public services that take their key under a name that means something else elsewhere. */
const providerKeys: readonly {
  readonly isHost: (host: string) => boolean
  readonly path: string
  readonly parameter: string
}[] = [
  { isHost: (host) => host === "api.openweathermap.org", path: "/", parameter: "appid" },
  { isHost: (host) => host === "openexchangerates.org", path: "/", parameter: "app_id" },
  { isHost: (host) => host === "maps.googleapis.com", path: "/maps/api/", parameter: "key" },
  { isHost: (host) => host.endsWith(".azurewebsites.net"), path: "/api/", parameter: "code" }
]

/** Whether an address itself opens what it leads to. Addresses are shown, logged and passed on. */
export function hasUrlCredentials(value: string): boolean {
  const url = URL.parse(value)
  if (!url || !/^https?:$/.test(url.protocol)) return false
  return (
    url.username !== "" ||
    url.password !== "" ||
    hasCredentialParameter(url.searchParams) ||
    hasSignedQuery(url.searchParams) ||
    hasProviderCredential(url) ||
    hasCredentialParameter(new URLSearchParams(url.hash.slice(1)))
  )
}

const hasCredentialParameter = (params: URLSearchParams): boolean =>
  [...params].some(
    ([name, value]) =>
      value !== "" && credentialParameterNames.has(name.toLowerCase().replaceAll(/[^a-z\d]/g, ""))
  )

/** Signed for a store of files, or for a network that delivers them. */
export const hasSignedQuery = (params: URLSearchParams): boolean =>
  (params.has("sig") && params.getAll("sv").some((date) => /^\d{4}-\d{2}-\d{2}$/.test(date))) ||
  (params.has("Signature") &&
    params.has("Key-Pair-Id") &&
    (params.has("Expires") || params.has("Policy")))

export const hasProviderCredential = ({ hostname, pathname, searchParams }: URL): boolean =>
  providerKeys.some(
    ({ isHost, path, parameter }) =>
      isHost(hostname) && pathname.startsWith(path) && Boolean(searchParams.get(parameter))
  )
