/*
 * Sends a message once and turns whatever happens into an outcome that the outbox can act on. An
 * error passes through sendFailureOf, which sorts it into three kinds: the content has to change,
 * it is final, or it may pass by itself. Trying again is left to the caller, who needs the same
 * `idempotencyKey` for it so that a message whose answer was lost isn't taken for a new one.
 */
import { TRPCClientError } from "@trpc/client"
import { getErrorHttpStatus, getRetryAfterMs } from "#shared/helpers/retry/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { UserMessage } from "#shared/records/bots/userMessages.ts"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"
import {
  errorCodeOf,
  refusalOf,
  troubleReasonOf,
  type DadiVudClient
} from "../../procedures/index.ts"
import type { SendFailure, SendOutcome } from "./outbox.ts"
import {
  KEPT_REASONS,
  PASSING_CAUSES,
  type NotSentReason,
  type PassingCause
} from "./OutboxMessage.ts"

export interface SendInput extends UserMessage {
  readonly botId: string
  readonly threadId: string
  readonly idempotencyKey: string
}

/** Never rejects. `retryAfterMs` is what the service has asked for. */
export async function sendOnce(
  client: Pick<DadiVudClient, "threads">,
  input: SendInput
): Promise<SendOutcome & { readonly retryAfterMs?: number }> {
  try {
    return { kind: "receipt", receipt: await client.threads.send.mutate(input) }
  } catch (error) {
    return {
      kind: "failed",
      failure: sendFailureOf(error),
      retryAfterMs: getRetryAfterMs(error) ?? 0
    }
  }
}

/**
 * The reason goes before the code, since one code can cover several cases: a CONFLICT with
 * `threads_busy` passes. What nothing here recognizes counts as passing too, so the message isn't
 * given up.
 */
export function sendFailureOf(error: unknown): SendFailure {
  const { reason } = extractProcedureErrorDetails(error) ?? {}
  if (isPassingCause(reason)) return { kind: "passing", cause: reason }
  if (isNotSentReason(reason)) return { kind: "final", reason }
  const code = errorCodeOf(error)
  // The status is asked as well, and before the check for a missing code: a 413 without a code
  // would otherwise count as offline and be sent again unchanged.
  const isTooLarge = code === "PAYLOAD_TOO_LARGE" || getErrorHttpStatus(error) === 413
  if (code === "BAD_REQUEST" || isTooLarge) {
    return { kind: "content", sentence: refusedSentence(error) ?? "" }
  }
  // No code means that no answer of the service could be read, as when fetch itself fails.
  if (code === null) return { kind: "passing", cause: "offline" }
  const refusal = refusalOf(code)
  if (refusal === "not_found") return { kind: "final", reason: "thread_gone" }
  if (refusal === "not_allowed") return { kind: "final", reason: "no_access" }
  const isUpdating = troubleReasonOf(code) === "updating"
  return { kind: "passing", cause: isUpdating ? "updating" : "unavailable" }
}

/** What the service says is wrong with the text, else with the files, else with the notes. */
export function refusedSentence(error: unknown): string | null {
  const data: unknown = error instanceof TRPCClientError ? error.data : null
  const checks = isRecord(data) && isRecord(data["zodError"]) ? data["zodError"] : null
  const byField = checks && isRecord(checks["fieldErrors"]) ? checks["fieldErrors"] : null
  // The order decides which sentence is shown when several fields are refused. A field without
  // messages is passed over.
  for (const field of ["text", "content", "notes"]) {
    const messages = byField?.[field]
    if (Array.isArray(messages) && typeof messages[0] === "string") return messages[0]
  }
  const general = checks?.["formErrors"]
  return Array.isArray(general) && typeof general[0] === "string" ? general[0] : null
}

/**
 * Compared one by one because `includes` on the typed list wouldn't accept an unknown value.
 */
const isPassingCause = (reason: unknown): reason is PassingCause =>
  PASSING_CAUSES.some((known) => known === reason)

const isNotSentReason = (reason: unknown): reason is NotSentReason =>
  KEPT_REASONS.some((known) => known === reason)
