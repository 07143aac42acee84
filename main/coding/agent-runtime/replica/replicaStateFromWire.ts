import type { AppServerState } from "#shared/desktop/agent-runtime/sessions.ts"
import { AppServerReplicaStateSchema, type AppServerReplicaState } from "./ReplicaState.ts"

/** Begins a copy from a whole state. Fails when the state does not fit. */
export function replicaStateFromWire({
  history = [],
  historyBeforeCursor,
  turns = [],
  ...state
}: AppServerState): AppServerReplicaState {
  return AppServerReplicaStateSchema.parse({
    ...state,
    // Only this process says these.
    integrationWarnings: undefined,
    hookNotices: undefined,
    sessionNotices: undefined,
    promptSuggestion: undefined,
    history: { entries: history, cursor: { before: historyBeforeCursor }, range: "latest" },
    turns
  })
}
