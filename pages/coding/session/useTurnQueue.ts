import { useSyncExternalStore } from "react"
import type { CodeSessionActions } from "./CodeSessionActions.ts"

/** What waits for its turn ahead of what the service tells, and what can be done with it. */
export function useTurnQueue(actions: CodeSessionActions) {
  const { subscribe, getSnapshot } = actions.queue
  const { pendingEnqueues, pendingSteer } = useSyncExternalStore(subscribe, getSnapshot)
  const {
    enqueueMessage,
    removeQueuedMessage,
    replaceQueuedMessage,
    steerQueuedMessage,
    startQueuedMessageEdit,
    saveQueuedMessageEdit,
    cancelQueuedMessageEdit
  } = actions
  return {
    pendingEnqueues,
    pendingSteer,
    enqueueMessage,
    removeQueuedMessage,
    replaceQueuedMessage,
    steerQueuedMessage,
    startQueuedMessageEdit,
    saveQueuedMessageEdit,
    cancelQueuedMessageEdit
  }
}
