/*
 * Turns the outcome of a search into the flat fields of a usage event, with a status in each case
 * and the other fields depending on it.
 */
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"

/** How a search ended. */
export type SearchOutcome =
  | "cancelled"
  | { readonly status: "error"; readonly errorType: string }
  | {
      readonly status: "success"
      readonly resultCount: number
      readonly isTruncated: boolean
      /** Known of names only. */
      readonly isListingTruncated?: boolean
    }

/** The outcome as usage events tell it. */
export function doneProperties(outcome: SearchOutcome): TelemetryFields {
  if (outcome === "cancelled") return { status: "cancelled" }
  if (outcome.status === "error") return { status: "error", error_type: outcome.errorType }
  // An undefined isListingTruncated leaves its field out, since spreading false adds nothing. A
  // value of false is still sent.
  const { status, resultCount, isTruncated, isListingTruncated } = outcome
  return {
    status,
    result_count: resultCount,
    is_truncated: isTruncated,
    ...(isListingTruncated !== undefined && { is_listing_truncated: isListingTruncated })
  }
}
