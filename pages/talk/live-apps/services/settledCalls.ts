/*
 * Sorts the end of a tool call into success, a hold by the connected service, a limit of our own
 * service or another error, and works out the wait after a refusal. Neither function keeps a
 * count: the caller brings the strikes.
 */
import { TRPCClientError } from "@trpc/client"
import { readRateLimit } from "../../../service/query/index.ts"

const MCP_APP_TOOL_CALL_MIN_COOLDOWN_MS = 2000
const MCP_APP_TOOL_CALL_MAX_COOLDOWN_MS = 60_000
const MCP_APP_TOOL_CALL_MAX_RETRY_AFTER_MS = 10 * 60_000

export type SettledCall =
  | { readonly kind: "success" }
  | { readonly kind: "other_error" }
  /** The connected service wants a sign-in, or rest. */
  | {
      readonly kind: "connector_hold"
      readonly reason: "needs_auth" | "rate_limited"
      readonly error: Error
    }
  /** Our own service wants rest. */
  | { readonly kind: "wendle_limit"; readonly error: Error }

export function classifySettledCall(error: unknown): SettledCall {
  if (error === undefined) return { kind: "success" }
  if (!(error instanceof Error)) return { kind: "other_error" }
  const data = (error instanceof TRPCClientError ? error.data : undefined) as
    | { readonly code?: unknown; readonly appToolCallFailure?: unknown }
    | null
    | undefined
  if (data?.code === "PRECONDITION_FAILED") {
    return { kind: "connector_hold", reason: "needs_auth", error }
  }
  // The code alone does not tell whose limit was hit. Without the exact mark "rate_limited" the
  // limit counts as our own.
  if (data?.code !== "TOO_MANY_REQUESTS") return { kind: "other_error" }
  return data.appToolCallFailure === "rate_limited"
    ? { kind: "connector_hold", reason: "rate_limited", error }
    : { kind: "wendle_limit", error }
}

/** How long to wait before the next call. `strikes` counts refusals in a row, this one included. */
export function getCooldownMs(error: unknown, strikes: number): number {
  // A wait that the service names goes before the doubling below and has the higher cap: 900
  // seconds become 600,000 ms.
  const retryAfterSeconds = readRateLimit(error)?.retryAfterSeconds ?? 0
  if (retryAfterSeconds > 0) {
    return Math.min(1000 * retryAfterSeconds, MCP_APP_TOOL_CALL_MAX_RETRY_AFTER_MS)
  }
  // Doubles from the minimum: strike 1 gives 2,000 ms, strike 5 gives 32,000, and strike 6 would
  // give 64,000 but stops at 60,000.
  return Math.min(
    MCP_APP_TOOL_CALL_MIN_COOLDOWN_MS * 2 ** (strikes - 1),
    MCP_APP_TOOL_CALL_MAX_COOLDOWN_MS
  )
}
