/** Why a connection has ended, or never came about. */
export type LiveStreamFailure = {
  /** The service's own code for it, where it has one. */
  readonly wendleWsCode: string | number | null
} & (
  | { readonly kind: "closed"; readonly closeCode: number; readonly reason: string }
  | {
      readonly kind: "error_message"
      readonly message: string
      /**
       * `startLiveStream` compares it with `RATE_LIMIT_CODE` to choose between its long pause and
       * the usual backoff.
       */
      readonly code: string | number | null
    }
  | { readonly kind: "handshake_rejected"; readonly httpStatus?: number | undefined }
  | { readonly kind: "transport_error"; readonly message: string }
  | { readonly kind: "heartbeat_timeout" }
  | { readonly kind: "malformed_message" }
  | { readonly kind: "ready_timeout" }
)

/**
 * Codes below 3000 that aren't listed, such as 2000, are described as "Unknown".
 */
const WS_CLOSE_CODE_DESCRIPTIONS: ReadonlyMap<number, string> = new Map([
  [1000, "Normal Closure"],
  [1001, "Going Away"],
  [1002, "Protocol Error"],
  [1003, "Unsupported Data"],
  [1005, "No Status Received"],
  [1006, "Abnormal Closure"],
  [1007, "Invalid Payload Data"],
  [1008, "Policy Violation"],
  [1009, "Message Too Big"],
  [1010, "Mandatory Extension"],
  [1011, "Internal Error"],
  [1012, "Service Restart"],
  [1013, "Try Again Later"],
  [1014, "Bad Gateway"],
  [1015, "TLS Handshake Failed"]
])

function getCloseCodeDescription(closeCode: number): string {
  const known = WS_CLOSE_CODE_DESCRIPTIONS.get(closeCode)
  if (known) return known
  // Codes from 3000 up are named by range alone: 4321 is application-specific, 3001 a registered
  // extension.
  if (closeCode >= 4000 && closeCode <= 4999) return "Application-Specific Error"
  return closeCode >= 3000 && closeCode <= 3999 ? "Registered Extension Code" : "Unknown"
}

/**
 * The text ends up in the log, in the diagnostics and in the error that rejects a pending
 * `connect`; decisions are made by `getFailureCode` instead.
 */
export function describeLiveStreamFailure(failure: LiveStreamFailure): string {
  switch (failure.kind) {
    case "closed": {
      const { closeCode, reason } = failure
      const ending = `WebSocket closed (${closeCode}): ${getCloseCodeDescription(closeCode)}`
      // An empty reason leaves no dangling dash: 4321 with "too late" ends in
      // "Application-Specific Error - too late", while 3001 without one stops after its
      // description.
      return reason ? `${ending} - ${reason}` : ending
    }
    case "handshake_rejected":
      return `Meeting WS handshake rejected: HTTP ${failure.httpStatus ?? "unknown"}`
    case "heartbeat_timeout":
      return "Meeting WS heartbeat timeout: no message received from server"
    case "malformed_message":
      return "Meeting WS received malformed message"
    case "ready_timeout":
      return "Meeting WS timed out waiting for meeting.ready"
    case "error_message":
    // Both carry a message of their own, which is passed on unchanged.
    case "transport_error":
    default:
      return failure.message
  }
}

/**
 * Takes the number or code that fits the kind, and leaves `wendleWsCode` aside. Null means that
 * the kind has no code, as with a timeout; undefined means a rejected handshake whose HTTP status
 * isn't known.
 */
export function getFailureCode(failure: LiveStreamFailure): string | number | null | undefined {
  if (failure.kind === "closed") return failure.closeCode
  if (failure.kind === "error_message") return failure.code
  return failure.kind === "handshake_rejected" ? failure.httpStatus : null
}
