import type { WorkerOutcome } from "#shared/records/bots/threadEvents.ts"
import type { SubAgentRow } from "../../faces/index.ts"
import { rowResults } from "../events/eventRows.ts"
import type { HandOffItem, ThreadItem } from "../items/ThreadItem.ts"

/** The threads to which a bot has handed work, as its own thread knows them. */
export interface Workers {
  /** The one that is open beside this thread. */
  readonly activeThreadId: string | null
  readonly byId: (threadId: string) => SubAgentRow | null
  readonly byHandle: (handle: string) => SubAgentRow | null
  /** What came of the work, as it was reported here. */
  readonly reportedEnd?: (handoffItemId: string) => WorkerOutcome | null
  readonly open?: (threadId: string) => void
}

export function startedWorkerOf(
  { status, threadId, handle }: HandOffItem,
  workers: Workers | null
): SubAgentRow | null {
  if (!workers || (status !== "running" && status !== "done")) return null
  return threadId === undefined ? workers.byHandle(handle) : workers.byId(threadId)
}

/** By the hand-off that a report speaks of: the last one before it under the same handle. */
export function reportedEndsOf(items: readonly ThreadItem[]): ReadonlyMap<string, WorkerOutcome> {
  const latest = new Map<string, string>()
  const ends = new Map<string, WorkerOutcome>()
  for (const item of items) {
    if (item.kind === "handoff") latest.set(item.handle, item.id)
    const results =
      item.kind === "result" ? [item] : item.kind === "event" ? rowResults(item.row) : []
    for (const { handle, outcome } of results) {
      const id = latest.get(handle)
      if (id !== undefined) ends.set(id, outcome)
    }
  }
  return ends
}
