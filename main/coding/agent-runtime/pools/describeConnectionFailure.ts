/*
 * Sorts a failed connection into a kind by its class and cause. The same kind makes the
 * fingerprint and the tag, while the message goes into `reason` alone, so different wording
 * doesn't split a group.
 */
import { z } from "zod"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { AppServerConnectionError } from "../connection/failures.ts"
import { AppServerEnded } from "../transport/AppServerEnded.ts"

/** What a report of a failed connection says. Failures of one cause fall into one group. */
export function describeConnectionFailure(failure: unknown, processId: number | undefined) {
  const kind = kindOf(failure)
  return {
    fingerprint: ["app-server-connection-failed", kind],
    tags: { app_server_failure: kind },
    processId,
    reason: messageOf(failure),
    ...(failure instanceof AppServerConnectionError && { stderr: failure.stderr })
  }
}

function kindOf(failure: unknown): string {
  if (!(failure instanceof AppServerConnectionError)) return "refused_start"
  const { cause } = failure
  if (cause instanceof AppServerEnded) return cause.kind
  // A `ZodError` is an `Error` as well, so it has to be tested before the general case below.
  if (cause instanceof z.ZodError) return "invalid_response"
  return cause instanceof Error ? "unanswered_request" : "closed"
}
