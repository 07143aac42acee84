import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"

/** Why somebody doesn't get a bot, however often they ask. */
export type BotRefusal = "signed_out" | "not_allowed" | "not_found"
/** Why it can't be reached for now. */
export type TroubleReason = "updating" | "away"

const refusals: Readonly<Record<string, BotRefusal>> = {
  UNAUTHORIZED: "signed_out",
  FORBIDDEN: "not_allowed",
  NOT_FOUND: "not_found"
}

/** A service that is being updated refuses what it will take in a moment. */
const updatingCodes: ReadonlySet<string> = new Set(["UNPROCESSABLE_CONTENT", "SERVICE_UNAVAILABLE"])

const passingCodes: ReadonlySet<string> = new Set([
  ...updatingCodes,
  "TOO_MANY_REQUESTS",
  "TIMEOUT",
  "INTERNAL_SERVER_ERROR",
  "BAD_GATEWAY",
  "GATEWAY_TIMEOUT"
])

const codesOfStatus: Readonly<Record<number, string>> = {
  401: "UNAUTHORIZED",
  403: "FORBIDDEN",
  404: "NOT_FOUND",
  429: "TOO_MANY_REQUESTS",
  502: "BAD_GATEWAY",
  503: "SERVICE_UNAVAILABLE",
  504: "GATEWAY_TIMEOUT"
}

/** Null when nobody has answered. A refusal outside of the procedures has its status alone. */
export function errorCodeOf(error: unknown): string | null {
  const code = extractProcedureErrorDetails(error)?.code ?? "unknown"
  return code === "unknown" ? (codesOfStatus[getErrorHttpStatus(error) ?? 0] ?? null) : code
}

export const refusalOf = (code: string | null): BotRefusal | null => refusals[code ?? ""] ?? null

export const troubleReasonOf = (code: string | null): TroubleReason =>
  updatingCodes.has(code ?? "") ? "updating" : "away"

/** The same call may succeed later. */
export const isPassingStartFailure = (code: string | null): boolean =>
  code === null || passingCodes.has(code)

/** A connection that is gone is nobody's fault. */
export const isFollowErrorToLog = (code: string | null): boolean => code !== null
