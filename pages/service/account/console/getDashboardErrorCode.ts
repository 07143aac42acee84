/*
 * Reads a code from a bare string or number, or from an object's `code` or `error_code`, and lets
 * through just those listed in `DashboardErrorCode`. Unknown input gives undefined instead of an
 * error, so `callDashboard` can fall back to the HTTP status.
 */
import { DashboardErrorCode } from "./DashboardError.ts"

/** The console's code that a value carries, whatever the value is. */
export function getDashboardErrorCode(error: unknown): DashboardErrorCode | undefined {
  if (!isDashboardErrorCodeLike(error)) return readCode(error)
  // `??` skips null and undefined alone: an unknown `code` is not followed by a look at
  // `error_code`.
  return readCode(error.code ?? error.error_code)
}

function readCode(value: unknown): DashboardErrorCode | undefined {
  if (typeof value !== "string" && typeof value !== "number") return undefined
  const text = String(value)
  return isDashboardErrorCode(text) ? text : undefined
}

const isDashboardErrorCode = (text: string): text is DashboardErrorCode =>
  Object.values<string>(DashboardErrorCode).includes(text)

const isDashboardErrorCodeLike = (
  error: unknown
): error is { readonly code?: unknown; readonly error_code?: unknown } =>
  typeof error === "object" && error !== null && ("code" in error || "error_code" in error)
