import type { QueueItem } from "#shared/service/code/messages.ts"
import type { CodeSessionActions } from "../../session/index.ts"

/** Lets the running turn read a waiting message. Without one the message begins a turn. */
export const sendQueuedMessageNow = (
  actions: Pick<CodeSessionActions, "sendQueuedMessage" | "steerQueuedMessage">,
  item: QueueItem,
  activeTurnId: string | undefined
): Promise<void> =>
  activeTurnId === undefined
    ? actions.sendQueuedMessage(item)
    : actions.steerQueuedMessage(item, activeTurnId)
