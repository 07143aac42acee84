import { TRPCClientError } from "@trpc/client"

/** With these the network in front of the service turns requests away. */
const EDGE_REFUSAL_STATUSES: ReadonlySet<unknown> = new Set([403, 413, 429, 503])
/** The service's area whose procedures only take usage events. */
const uploadArea = "event."
const proceduresPath = "/api/trpc/"
/** So that a path alone is an address, too. */
const unreachable = "https://service.invalid"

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
function callsOnlyUploads(url: string | undefined): boolean {
  const { pathname = "" } = (url && URL.parse(url, unreachable)) || {}
  const start = pathname.lastIndexOf(proceduresPath)
  const segment = pathname.slice(start + proceduresPath.length)
  if (start === -1 || segment.includes("/")) return false
  try {
    return decodeURIComponent(segment)
      .split(",")
      .every((name) => name.startsWith(uploadArea))
  } catch {
    return false
  }
}
