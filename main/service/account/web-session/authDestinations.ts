/** Further servers that know the account's token, as far as the service has them. */
export interface DestinationOrigins {
  /** Transcribes speech while it is spoken, over a websocket. */
  readonly rttWsUrl?: string
  readonly agentsApiUrl?: string
  /** Keeps files. */
  readonly zidovaUrl?: string
}

/** "session-authority": when it refuses the token, the session has ended. */
export type AuthDestination = "session-authority" | "trusted-service"

/** Its procedures and streams, and the files that people put into their chats. */
const SESSION_PATH_PREFIXES = ["/api", "/storage"]
/** Slashes that a server may see where we see none. */
const RESTRUCTURABLE_PATH = /\\|\/\/|%(?:2f|5c|00)/i
const DOT_SEGMENT = /^(?:\.|%2e){1,2}$/i

/** Whether a path of the service belongs to the signed-in session, whoever reads it. */
export function isWendleSessionPath(pathname: string): boolean {
  if (RESTRUCTURABLE_PATH.test(pathname)) return false
  if (pathname.split("/").some((segment) => DOT_SEGMENT.test(segment))) return false
  return SESSION_PATH_PREFIXES.some(
    (prefix) => pathname === prefix || pathname.startsWith(`${prefix}/`)
  )
}

/** What another server than the service itself may get, or null. */
export function classifyAuthDestinationByOrigins(
  requestURL: string,
  { rttWsUrl, agentsApiUrl, zidovaUrl }: DestinationOrigins
): AuthDestination | null {
  const origin = URL.parse(requestURL)?.origin
  if (!origin) return null
  const transcription = URL.parse(rttWsUrl ?? "")
  if (transcription?.protocol === "wss:" && transcription.origin === origin) {
    return "session-authority"
  }
  const isTrusted = [agentsApiUrl, zidovaUrl].some((url) => URL.parse(url ?? "")?.origin === origin)
  return isTrusted ? "trusted-service" : null
}
