import {
  CHANGE_SET_ENTRY_TYPES,
  type ChangeSet,
  type ChangeSetEntryType
} from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import type { ChangeSetReport } from "../calls/HostRequests.ts"
import type { ToolCall } from "../calls/ToolCall.ts"

export type SettledChangeSet = Pick<
  ChangeSetReport,
  "decisionMs" | "applyMs" | "outcome" | "unsyncedVersions"
>

/** Tells the host what came of a change set. It knows calls by their number. */
export function reportChangeSet({
  call: { session, toolName, request },
  changeSet,
  settled: { unsyncedVersions, ...settled }
}: {
  readonly call: ToolCall
  readonly changeSet: ChangeSet
  readonly settled: SettledChangeSet
}): void {
  if (typeof request?.id !== "number") return
  session.reportChangeSet({
    callId: request.id,
    toolName,
    counts: countEntries(changeSet),
    bytes: changeSet.entries.reduce((bytes, entry) => bytes + traitsOf(entry).newBytes(entry), 0),
    ...settled,
    ...(unsyncedVersions !== undefined && { unsyncedVersions })
  })
}

/** All types are there, also those that the change set has none of. */
function countEntries(changeSet: ChangeSet): Readonly<Record<ChangeSetEntryType, number>> {
  const none = Object.values(CHANGE_SET_ENTRY_TYPES).map((type) => [type, 0] as const)
  const counts = Object.fromEntries(none) as Record<ChangeSetEntryType, number>
  for (const { type } of changeSet.entries) counts[type]++
  return counts
}
