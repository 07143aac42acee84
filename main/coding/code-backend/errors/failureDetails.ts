import { z } from "zod"
import {
  AppServerResponseError,
  AppServerSummaryRefusedError,
  AppServerUnknownCallbackError
} from "../../agent-runtime/index.ts"

const FailureCodesSchema = z.object({
  harnessCode: z.string().optional(),
  exceptionType: z.string().optional()
})
const MissingKeySchema = z.object({ provider: z.string(), env_key: z.string() })
const InvalidParamsSchema = z.object({
  errorCount: z.number(),
  issues: z.array(
    z.object({ path: z.array(z.union([z.string(), z.number()])), message: z.string() })
  )
})

/** How the runtime marks its own report about a summary that went wrong: it is meant for people. */
const SUMMARY_FAILURE_PREFIX = "Could not summarize"

/** The runtime's own names for what went wrong, for reports. */
export function appServerFailureCodes(error: unknown) {
  if (!(error instanceof AppServerResponseError)) return null
  const { harnessCode, exceptionType } = FailureCodesSchema.safeParse(error.data).data ?? {}
  return {
    appServerCode: error.code,
    harnessCode: harnessCode || null,
    exceptionType: exceptionType || null
  }
}

/** Which provider of models lacks its key, and the variable that would hold it. */
export function missingProviderKey(error: unknown) {
  if (!(error instanceof AppServerResponseError) || error.code !== "unauthorized") return null
  const missing = MissingKeySchema.safeParse(error.data).data
  return missing ? { provider: missing.provider, envKey: missing.env_key } : null
}

/** Why an input was refused, a line for each problem. Null when not all of them are told. */
export function appServerValidationMessage(error: unknown): string | null {
  if (!(error instanceof AppServerResponseError) || error.code !== "invalid_params") return null
  if (error.data["reason"] === "oska_config_invalid") return error.message
  const refusal = InvalidParamsSchema.safeParse(error.data).data
  if (!refusal || refusal.errorCount !== refusal.issues.length) return null
  const lines = refusal.issues.map(({ path, message }) =>
    path.length > 0 ? `${path.join(".")}: ${message}` : message
  )
  return lines.join("\n") || null
}

export function appServerSummaryRefusalMessage(error: unknown): string | null {
  if (!(error instanceof AppServerSummaryRefusedError)) return null
  const { code, message } = error
  const isForPeople =
    code === "conflict" ||
    code === "invalid_params" ||
    (code === "internal_error" && message.startsWith(SUMMARY_FAILURE_PREFIX))
  return isForPeople ? message : null
}

export function unknownCallbackTags(error: unknown) {
  if (!(error instanceof AppServerUnknownCallbackError)) return null
  const { route, sessionSwitched, requestedFor, historyTruncated } = error.diagnosis
  return {
    "callback.route": route,
    "callback.session_switched": String(sessionSwitched),
    "callback.requested_for": requestedFor,
    "callback.history_truncated": String(historyTruncated)
  }
}
