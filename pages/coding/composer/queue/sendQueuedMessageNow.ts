import type { QueueItem } from "#shared/service/code/messages.ts"
import type { SessionActions } from "../../session/index.ts"

/** Lets the running turn read a waiting message. Without one the message begins a turn. */
export async function sendQueuedMessageNow(
  actions: Pick<SessionActions, "removeQueuedMessage" | "sendMessage" | "steerQueuedMessage">,
  item: QueueItem,
  activeTurnId: string | undefined
): Promise<void> {
  const { queueItemId, content } = item
  if (activeTurnId !== undefined) {
    await actions.steerQueuedMessage(item, activeTurnId)
    return
  }
  // A stopped queue lets its first message out first. So this one goes out, and is sent then: never twice.
  await actions.removeQueuedMessage({ queueItemId })
  // One that does not arrive stays in the transcript, where it can be sent again.
  actions.sendMessage({ content }).catch(() => {})
}
