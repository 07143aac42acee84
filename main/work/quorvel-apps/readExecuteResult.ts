import {
  WEBMCP_MAX_JSON_CHARS,
  type ExecuteResult
} from "#shared/desktop/quorvel-apps/webMcpMessages.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** What the bridge script and WebMCP itself fail with. An app can name its own errors anything. */
const acceptedErrorNames: ReadonlySet<unknown> = new Set([
  "AbortError",
  "DataError",
  "InvalidStateError",
  "NotAllowedError",
  "NotFoundError",
  "OperationError",
  "SecurityError",
  "TimeoutError",
  "TypeError",
  "UnknownError"
])

/** How a run of an app's tool ended; undefined for what the bridge script would not send. */
export function readExecuteResult(value: unknown): ExecuteResult | undefined {
  if (!isRecord(value) || typeof value.callId !== "string") return undefined
  const { callId, ok, value: output, name } = value
  if (ok === true) {
    const isWhole = typeof output === "string" && output.length <= WEBMCP_MAX_JSON_CHARS
    return isWhole ? { callId, ok, value: output } : undefined
  }
  if (ok !== false) return undefined
  return { callId, ok, name: acceptedErrorNames.has(name) ? String(name) : "OperationError" }
}
