/** Turns that an earlier run has left, by what became of them. */
export function countByState(turns: readonly { readonly state: string }[]) {
  // A state that no count names is passed over, so the counts need not add up to the number of
  // turns.
  const count = (...states: readonly string[]) =>
    turns.filter(({ state }) => states.includes(state)).length
  return {
    waiting_for_lender_count: count("waiting_for_lender"),
    queued_count: count("queued"),
    resuming_count: count("resuming"),
    running_count: count("running", "running_elsewhere"),
    failed_count: count("failed")
  }
}

export function resumeStatus({
  listingStatus,
  failedCount,
  unsettledCount,
  isTimedOut,
  cancelled
}: {
  readonly listingStatus: string
  readonly failedCount: number
  readonly unsettledCount: number
  readonly isTimedOut: boolean
  readonly cancelled: boolean
}): "success" | "error" | "cancelled" {
  const hasFailed = listingStatus === "listing_failed" || listingStatus === "listing_timed_out"
  // Failure goes first, so a cancel can't hide it.
  if (failedCount > 0 || isTimedOut || hasFailed) return "error"
  // While the listing still runs, zero unsettled turns doesn't mean success.
  if (unsettledCount === 0 && listingStatus !== "listing") return "success"
  // Something is unfinished here: a cancel accounts for it, and without one it is an error.
  return cancelled ? "cancelled" : "error"
}
