import type { AuthMethod } from "./Connector.ts"

/** How a connector is connected: in the browser, by what is typed, at once, or not from here. */
export type ConnectorAuthFlow = "oauth" | "credentials_setup" | "no_auth" | "unsupported"

/** With what the service proves to an OAuth server which client it is. */
export type ClientAuthentication = "client_secret" | "certificate" | "unsupported"

const CLIENT_AUTHENTICATION_BY_TOKEN_ENDPOINT_AUTH_METHOD: ReadonlyMap<
  string,
  ClientAuthentication
> = new Map([
  ["client_secret_basic", "client_secret"],
  ["client_secret_post", "client_secret"],
  ["tls_client_auth", "certificate"],
  ["self_signed_tls_client_auth", "certificate"]
])

/** A person's own consent comes before anything that has to be typed. */
export function getConnectorAuthFlow(authMethods: readonly AuthMethod[]): ConnectorAuthFlow {
  if (authMethods.some(usesAuthorizationCode)) return "oauth"
  if (authMethods.some(needsCredentials)) return "credentials_setup"
  return authMethods.some(({ method_type }) => method_type === "none") ? "no_auth" : "unsupported"
}

export function getClientAuthentication({
  token_endpoint_auth_method: method
}: Pick<AuthMethod, "token_endpoint_auth_method">): ClientAuthentication {
  if (method === undefined || method === null) return "client_secret"
  return CLIENT_AUTHENTICATION_BY_TOKEN_ENDPOINT_AUTH_METHOD.get(method) ?? "unsupported"
}

/** The apps of other makers are installed in the browser, too. */
export function usesAuthorizationCode({ method_type, grant_type }: AuthMethod): boolean {
  if (method_type === "none" || method_type === "bearer") return false
  return grant_type === undefined || grant_type === "authorization_code"
}

function needsCredentials(method: AuthMethod): boolean {
  const { method_type, headers = [] } = method
  if (method_type === "oauth2") return usesClientCredentials(method)
  return method_type === "bearer" || headers.some(({ is_required }) => is_required)
}

const usesClientCredentials = (method: AuthMethod): boolean =>
  method.grant_type === "client_credentials" && getClientAuthentication(method) !== "unsupported"
