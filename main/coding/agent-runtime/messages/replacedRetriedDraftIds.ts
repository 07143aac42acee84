/*
 * Walks the shown entries from newest to oldest and gathers the ids of retried drafts that later
 * output in the same display turn has replaced, or whose runtime turn has failed.
 */
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { isAssistantOutputEntry } from "./assistantOutput.ts"
import type { DisplayTurns } from "./DisplayTurns.ts"

/** What an attempt had written before the request was made again, unless nothing better has come. */
export function replacedRetriedDraftIds(
  entries: DisplayTurns["entries"],
  turns: AppServerPublicState["turns"]
): ReadonlySet<string> {
  const failed = new Set(turns.filter(({ status }) => status === "failed").map(({ id }) => id))
  const withLaterOutput = new Set<string>()
  const replaced = new Set<string>()
  // Going backwards, a draft meets only output that stands after it. A draft never counts as such
  // output itself.
  for (const { entry, displayTurnId } of entries.toReversed()) {
    if (!isAssistantOutputEntry(entry)) continue
    const { id, turnId, isRetriedDraft } = entry
    if (!isRetriedDraft) withLaterOutput.add(displayTurnId)
    else if (withLaterOutput.has(displayTurnId) || (turnId !== undefined && failed.has(turnId))) {
      replaced.add(id)
    }
  }
  return replaced
}
