/**
 * Builds the plain objects that telemetry sends for asks: one for those seen, counted by kind, and
 * one for an answer, with its status and reason. Both get their `source` from
 * `placementProperties`, which is the inbox page unless the caller names another place.
 */
type LocalRequestKind = "approval" | "user_input"

/** What became of an answer. */
export type LocalRequestOutcome =
  | { readonly kind: "answered" }
  | { readonly kind: "refused"; readonly reason: string }
  | { readonly kind: "not_sent" }

const inboxPage = "inbox_page"

/** `listGap` says why some may be missing, or null. */
export const getLocalRequestViewedProperties = (
  kinds: readonly LocalRequestKind[],
  listGap: string | null,
  placement = inboxPage
) => ({
  ...placementProperties(placement),
  request_count: kinds.length,
  approval_count: kinds.filter((kind) => kind === "approval").length,
  user_input_count: kinds.filter((kind) => kind === "user_input").length,
  list_gap: listGap
})

/**
 * Whatever is not "answered" counts as an error, and `reason` is null only for a success or if a
 * refusal's own text were missing.
 */
export const getLocalRequestDoneProperties = (
  requestKind: LocalRequestKind,
  requestId: string,
  outcome: LocalRequestOutcome,
  placement = inboxPage
) => ({
  ...placementProperties(placement),
  request_kind: requestKind,
  request_id: requestId,
  status: outcome.kind === "answered" ? "success" : "error",
  reason: reasonOf(outcome)
})

const placementProperties = (placement: string) => ({ source: placement })

/**
 * A refusal keeps its own reason; an answer that was not sent has none, so it gets the fixed
 * "send_failed".
 */
function reasonOf(outcome: LocalRequestOutcome): string | null {
  if (outcome.kind === "answered") return null
  return outcome.kind === "refused" ? outcome.reason : "send_failed"
}
