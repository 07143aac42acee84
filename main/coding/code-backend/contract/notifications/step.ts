import { TRPCError } from "@trpc/server"
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { NotificationSchema, type Notification } from "#shared/service/code/notifications.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import { cloudErrorToProcedureError } from "../cloudCalls.ts"

const logger = getLogger("code-procedures")

/** Null before the first connection. */
export type RelayStatus = "live" | "interrupted" | null

/** What is heard of the subscription to the cloud. */
export type RelaySignal =
  | { readonly type: "data"; readonly data: unknown }
  /** "pending" means that events can come. */
  | { readonly type: "state"; readonly state: string; readonly error: unknown }

/** What the pages' subscriptions are told. */
export type RelayOutput =
  | { readonly type: "event"; readonly event: Notification }
  | { readonly type: "end"; readonly error: TRPCError }

interface Step {
  readonly status: RelayStatus
  readonly outputs: readonly RelayOutput[]
}

/**
 * After a gap all pages subscribe anew, and read what they may have missed. Whatever connects again was
 * live before, even if nobody says why it no longer is.
 */
export function step(status: RelayStatus, signal: RelaySignal): Step {
  if (signal.type === "data") {
    const { data: event } = NotificationSchema.safeParse(signal.data)
    if (event) return { status, outputs: [{ type: "event", event }] }
    logger.warn("Dropped an undecodable Code cloud notification event")
    return { status, outputs: [] }
  }
  const { state, error } = signal
  if (state === "connecting" && (error || status === "live")) {
    const isFinal = Boolean(error) && !isRetryableError(error)
    return {
      status: "interrupted",
      outputs: isFinal ? [{ type: "end", error: cloudErrorToProcedureError(error) }] : []
    }
  }
  if (state !== "pending") return { status, outputs: [] }
  return {
    status: "live",
    outputs: status === "interrupted" ? [{ type: "end", error: interruption() }] : []
  }
}

/** Whoever reads has missed something: subscribe again, and read again. */
export const interruption = (): TRPCError =>
  new TRPCError({
    code: "SERVICE_UNAVAILABLE",
    message: "Code cloud notifications were interrupted",
    cause: new RefusalDetails({ reason: "stream_interrupted" })
  })

export const isInterruption = (error: unknown): boolean =>
  error instanceof TRPCError &&
  error.cause instanceof RefusalDetails &&
  error.cause.data["reason"] === "stream_interrupted"
