/*
 * Finds the open approval callbacks and gives the ids of the entries they point to, preferring the
 * id in the detail.
 */
import type { Entry } from "../Entry.ts"

/** The effects that the user is asked about. */
export function effectIdsAwaitingApproval(entries: readonly Entry[]): ReadonlySet<string> {
  const ids = entries.map((entry) =>
    entry.type === "callback" && entry.detail.kind === "approval" && entry.state.status === "open"
      ? (entry.detail.relatedEntryId ?? entry.relatedEntryId)
      : undefined
  )
  return new Set(ids.filter((id) => id !== undefined))
}
