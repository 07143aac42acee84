/*
 * Turns whatever a host request threw into one error shape for apps, and derives from such errors
 * a label for counting. The conversion copies a reason and a connection out of a tRPC error's data
 * and keeps the original error as the cause. Classification prefers that reason and otherwise goes
 * back to the cause.
 */
import { TRPCClientError } from "@trpc/client"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"

export const MCP_APP_HOST_REASON_KEY = "reason"
export const MCP_APP_HOST_CONNECTION_KEY = "connection"

/** A failure that an app can read: its message and data go to the app as they are. */
export class McpAppHostError extends Error {
  override readonly name = "McpAppHostError"
  readonly data: Readonly<Record<string, unknown>> | undefined

  constructor(message: string, data?: Readonly<Record<string, unknown>>, options?: ErrorOptions) {
    super(message, options)
    this.data = data
  }
}

export function toMcpAppHostError(error: unknown): McpAppHostError {
  const message = (error instanceof Error && error.message) || "The host request failed."
  const { pluginCallErrorCode: reason, pluginCallConnection: connection } = readData(error)
  // Without a string reason there is no data at all: a connection that comes alone is dropped.
  const data =
    typeof reason === "string"
      ? {
          [MCP_APP_HOST_REASON_KEY]: reason,
          ...(connection !== undefined && { [MCP_APP_HOST_CONNECTION_KEY]: connection })
        }
      : undefined
  return new McpAppHostError(message, data, { cause: error })
}

/** How a failed tool call is counted. */
export function classifyToolError(error: unknown): string {
  if (error instanceof McpAppHostError) {
    const reason = error.data?.[MCP_APP_HOST_REASON_KEY]
    // A wrapped FORBIDDEN without a reason has its cause classified instead, and is counted as
    // "forbidden".
    return typeof reason === "string" ? reason : classifyToolError(error.cause)
  }
  const details = extractProcedureErrorDetails(error)
  if (details) return details.code.toLowerCase()
  return error instanceof Error && error.name === "AbortError" ? "timeout" : "unknown"
}

/** What the service adds to a refusal. */
const readData = (error: unknown): Readonly<Record<string, unknown>> =>
  error instanceof TRPCClientError ? ((error.data ?? {}) as Readonly<Record<string, unknown>>) : {}
