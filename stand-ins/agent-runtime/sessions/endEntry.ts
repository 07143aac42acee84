import type { AppServerHistoryEntry } from "#shared/desktop/agent-runtime/entries.ts"

/** How an entry looks once nobody works on it any more. */
export function endEntry(entry: AppServerHistoryEntry): AppServerHistoryEntry {
  const generationStatus = "completed"
  if (entry.type === "effect") {
    return { ...entry, generationStatus, state: { ...entry.state, status: "cancelled" } }
  }
  return entry.type === "callback"
    ? { ...entry, generationStatus, state: { status: "cancelled" } }
    : { ...entry, generationStatus }
}
