import { describeProcessFailure } from "#shared/helpers/values/describeProcessFailure.ts"
import { FINAL_CLOSE_CODES } from "../limits.ts"
import { LocalBridgeOpenError } from "./LocalBridgeOpenError.ts"

/** A failure as logs and reports name it. */
export interface ConnectFailure {
  readonly errorType: string
  /** What the system calls it, such as "ECONNREFUSED". */
  readonly errorCode: string | null
  readonly httpStatus: number | null
  readonly closeCode: number | null
}

const ERROR_CODE_TYPES: ReadonlyMap<string, string> = new Map([
  ["ECONNREFUSED", "refused"],
  ["ECONNRESET", "reset"],
  ["EPIPE", "reset"],
  ["ENOTFOUND", "dns"],
  ["EAI_AGAIN", "dns"],
  ["ETIMEDOUT", "timeout"],
  ["ENETUNREACH", "offline"],
  ["ENETDOWN", "offline"],
  ["EHOSTUNREACH", "offline"]
])
const TLS_CODE_PATTERN =
  /^(?:ERR_(?:TLS|SSL)_|CERT_|CRL_|DEPTH_ZERO_|SELF_SIGNED_|UNABLE_TO_|HOSTNAME_|EPROTO$)/

export function classifyConnectFailure(error: unknown): ConnectFailure {
  if (!(error instanceof LocalBridgeOpenError)) {
    return { errorType: "other", errorCode: readCode(error), httpStatus: null, closeCode: null }
  }
  const { httpStatus, closeCode } = error
  const errorCode = readCode(error.cause)
  return { errorType: toFailureType(error, errorCode), errorCode, httpStatus, closeCode }
}

/** Whether another attempt would end the same way. */
export function isFinalOpenError(error: unknown): boolean {
  if (!(error instanceof LocalBridgeOpenError)) return false
  const { reason, httpStatus, closeCode } = error
  if (reason === "unauthorized") return true
  // Those two say "not now".
  if (reason === "rejected" && httpStatus !== 429 && (httpStatus ?? 0) < 500) return true
  return closeCode !== null && FINAL_CLOSE_CODES.has(closeCode)
}

const readCode = (error: unknown): string | null => describeProcessFailure(error).errorCode ?? null

function toFailureType(
  { reason, httpStatus }: LocalBridgeOpenError,
  errorCode: string | null
): string {
  switch (reason) {
    case "unauthorized":
      return httpStatus === null ? "unauthorized" : "http_status"
    case "rejected":
      return "http_status"
    case "connect_timeout":
      return "timeout"
    case "connection_failed":
      if (errorCode === null) return "other"
      return ERROR_CODE_TYPES.get(errorCode) ?? (TLS_CODE_PATTERN.test(errorCode) ? "tls" : "other")
    default:
      return reason
  }
}
