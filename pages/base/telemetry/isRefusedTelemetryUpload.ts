import { TRPCClientError } from "@trpc/client"

/** With these the network in front of the service turns requests away. */
const EDGE_REFUSAL_STATUSES: ReadonlySet<unknown> = new Set([403, 413, 429, 503])
/** The service's area whose procedures only take usage events. */
const uploadArea = "event."
const proceduresPath = "/api/trpc/"

/**
 * Whether a failed call only carried telemetry that the network turned away: a report of it would be
 * turned away as well. `operation` is the procedure, where the caller knows it.
 */
export function isRefusedTelemetryUpload(error: unknown, operation?: string): boolean {
  // What the service itself has answered has data.
  if (!(error instanceof TRPCClientError) || error.data) return false
  const response = error.meta?.["response"] as { status?: unknown; url?: string } | undefined
  if (!EDGE_REFUSAL_STATUSES.has(response?.status)) return false
  return operation === undefined
    ? callsOnlyUploads(response?.url)
    : operation.startsWith(uploadArea)
}

/** One request may carry several procedures, their names joined by commas. */
function callsOnlyUploads(url = ""): boolean {
  const [, names = ""] = (URL.parse(url)?.pathname ?? "").split(proceduresPath)
  return names.split(/,|%2C/i).every((name) => name.startsWith(uploadArea))
}
