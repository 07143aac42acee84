import type {
  ConnectorServer,
  DetectedAuthMethod,
  ServerVerification
} from "#shared/service/connectors.ts"

export const authTypes = ["NO_AUTH", "HTTP", "OAUTH2"] as const

/** How somebody means to sign in to a server. */
export type AuthType = (typeof authTypes)[number]

export interface AuthDetectionTransition {
  /** Null leaves what is chosen. */
  readonly nextAuthType: AuthType | null
  readonly shouldOpenOAuthAdvanced: boolean
}

/** What follows from a server's answer. It never takes away a header that somebody has chosen. */
export function getAuthDetectionTransition(
  authMethod: DetectedAuthMethod,
  currentAuthType: AuthType | null
): AuthDetectionTransition {
  const isHTTP = currentAuthType === "HTTP"
  const moveTo = (nextAuthType: AuthType | null, shouldOpenOAuthAdvanced = false) => ({
    nextAuthType,
    shouldOpenOAuthAdvanced
  })
  switch (authMethod) {
    case "NO_AUTH":
      return moveTo("NO_AUTH")
    case "HTTP":
    case "INVALID_HTTP":
      return moveTo("HTTP")
    case "OAUTH2":
      return moveTo(isHTTP ? null : "OAUTH2")
    case "OAUTH2_CLIENT_INFO_REQUIRED":
      return moveTo(isHTTP ? null : "OAUTH2", !isHTTP)
    default:
      return moveTo(null)
  }
}

/** A header can always be tried. */
export function isAuthMethodOptionDisabled(
  option: AuthType,
  serverDetectedAuthType: DetectedAuthMethod | null
): boolean {
  if (option === "HTTP") return false
  if (option === "NO_AUTH") {
    return serverDetectedAuthType !== null && serverDetectedAuthType !== "NO_AUTH"
  }
  return (
    serverDetectedAuthType !== "OAUTH2" && serverDetectedAuthType !== "OAUTH2_CLIENT_INFO_REQUIRED"
  )
}

export interface ServerValues {
  readonly server: string
  /** The empty text until the server has said it. */
  readonly authType: AuthType | ""
  readonly headerName: string
  readonly headerValue: string
  readonly clientId: string
  readonly clientSecret: string
}

/** What the service needs to know of a server. What belongs to another way to sign in stays here. */
export function toConnectorServer({
  server,
  authType,
  headerName,
  headerValue,
  clientId,
  clientSecret
}: ServerValues): ConnectorServer {
  return {
    server,
    ...(authType === "HTTP" && headerName && headerValue
      ? { headers: { [headerName]: headerValue } }
      : {}),
    ...(authType === "OAUTH2" && clientId
      ? { auth_data: { client_id: clientId, ...(clientSecret && { client_secret: clientSecret }) } }
      : {})
  }
}

export interface ServerProblem {
  readonly field: "server" | "headerValue" | "clientId"
  readonly reason:
    | "no_server"
    | "old_transport"
    | "busy"
    | "header_missing"
    | "header_refused"
    | "client_missing"
}

/** Why a server can't be added as it is filled in. */
export function findServerProblem(
  { authMethod, trouble }: ServerVerification,
  request: ConnectorServer
): ServerProblem | null {
  const header = (reason: ServerProblem["reason"]) => ({ field: "headerValue", reason }) as const
  switch (authMethod) {
    case "INVALID":
      return { field: "server", reason: trouble ?? "no_server" }
    case "INVALID_HTTP":
      return header("header_refused")
    case "HTTP":
      return request.headers ? null : header("header_missing")
    case "NO_AUTH":
      return null
    default:
      // The server knows another way, but this one was meant.
      if (request.headers) return header("header_refused")
      return authMethod === "OAUTH2" ? null : { field: "clientId", reason: "client_missing" }
  }
}
