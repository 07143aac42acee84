import { TRPCClientError } from "@trpc/client"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { CodeRefusalReason } from "#shared/service/code/routes/codeRefusals.ts"

export interface SessionLoadFailure {
  /** "unknown", or why a session that exists can't be read. */
  readonly reason: string
  readonly message?: string
}

/** Why the page shows no session. Whoever is signed out sees another page anyway. */
export function getSessionLoadFailure(loadError: unknown): SessionLoadFailure | undefined {
  if (!loadError || readRefusal(loadError).code === "UNAUTHORIZED") return undefined
  const message = getOskaConfigErrorMessage(loadError)
  if (message !== undefined) return { reason: "oska_config_invalid", message }
  return { reason: getUnreadableSessionReason(loadError) ?? "unknown" }
}

const lasting: ReadonlySet<string> = new Set(["missing", "damaged", "too_new"])

/** Nothing that is written to it would arrive. */
export const isSessionGone = (failure: SessionLoadFailure | undefined): boolean =>
  failure !== undefined && lasting.has(failure.reason)

/** A line for each problem that the runtime has found in its settings. */
export const getOskaConfigErrorMessage = (error: unknown): string | undefined =>
  error instanceof Error && hasReason(error, "oska_config_invalid") ? error.message : undefined

export function getUnreadableSessionReason(error: unknown): string | undefined {
  const { code, unreadableReason } = readRefusal(error)
  if (code === "NOT_FOUND") return "missing"
  return hasReason(error, "session_unreadable") && typeof unreadableReason === "string"
    ? unreadableReason
    : undefined
}

export const hasReason = (error: unknown, reason: CodeRefusalReason): boolean =>
  readRefusal(error)["reason"] === reason

/** What a refusal of the code service says beside its message. */
export const readRefusal = (error: unknown): Readonly<Record<string, unknown>> =>
  error instanceof TRPCClientError && isRecord(error.data) ? error.data : {}
