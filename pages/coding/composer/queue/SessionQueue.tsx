/*
 * Joins the queue that the service reports with the messages still on their way to it, and hands
 * the result to QueuedMessages. The clicks come back here and become calls to the session's
 * actions or to the shared edit of a queued message. Each action that is refused ends in a log
 * entry and a toast, while a failed edit is reported by the editing object's own callback.
 */
import { memo, useMemo, useSyncExternalStore } from "react"
import type { CodeSessionState, QueueItem } from "#shared/service/code/messages.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import {
  isPendingEnqueueInHandoff,
  isSameQueueItem,
  type PendingEnqueue
} from "../../session/index.ts"
import type { PendingSteer, CodeSessionActions } from "../../session/index.ts"
import type { QueuedMessageEditing } from "./QueuedMessageEditing.ts"
import { QueuedMessages, type WaitingMessage } from "./QueuedMessages.tsx"
import { sendQueuedMessageNow } from "./sendQueuedMessageNow.ts"

export interface SessionQueueProps {
  readonly actions: CodeSessionActions
  readonly editing: QueuedMessageEditing
  readonly activeTurn: CodeSessionState["activeTurn"]
  /**
   * May be missing: the queue then counts as empty and not paused.
   */
  readonly turnQueue: CodeSessionState["turnQueue"]
  /** What was queued here, and the service may not list yet. */
  readonly pendingEnqueues: readonly PendingEnqueue[]
  readonly pendingSteer: PendingSteer | null
}

/** The waiting messages of a session, above its composer. */
export const SessionQueue = memo(function SessionQueue({
  actions,
  editing,
  activeTurn,
  turnQueue,
  pendingEnqueues,
  pendingSteer
}: SessionQueueProps) {
  const t = useTranslations("Code.composer.queue")
  // The edit lives outside React and is shared with the composer, so its changes reach this
  // memoized component through the subscription. Both functions are passed without their object
  // and have to work without a this.
  const edit = useSyncExternalStore(editing.subscribe, editing.getState)
  const messages = useMemo(
    () => collectWaitingMessages(turnQueue?.items ?? [], pendingEnqueues, activeTurn),
    [turnQueue, pendingEnqueues, activeTurn]
  )
  const input = useChatInput()
  return (
    <QueuedMessages
      messages={messages}
      isPaused={turnQueue?.paused ?? false}
      isTurnRunning={activeTurn !== undefined}
      steeredItemId={pendingSteer?.item.queueItemId ?? null}
      editedItemId={edit?.edit.item.queueItemId ?? null}
      onSendNow={(item) => {
        // Its row loses the buttons.
        input.current?.focus("end")
        // The turn is the one of the last render. With no active turn the id is undefined, and the
        // message begins a turn instead of steering one.
        void sendQueuedMessageNow(actions, item, activeTurn?.id).catch(tell(t("steer_failed")))
      }}
      onResume={() => void actions.resumeQueue().catch(tell(t("resume_failed")))}
      onEdit={(item) => void editing.startEdit(item)}
      onRemove={({ queueItemId }) => {
        // Otherwise the next row takes the focus.
        if (messages.length === 1) input.current?.focus("end")
        void actions.removeQueuedMessage({ queueItemId }).catch(tell(t("remove_failed")))
      }}
    />
  )
})

/**
 * Called with the translated words, it gives the handler for catch. The promises above are not
 * awaited, so without it a refusal would go unhandled.
 */
const tell = (words: string) => (error: unknown) => {
  logFailure(words, { error })
  toast.error(words)
}

/** The service's queue, and behind it what is still on its way there. */
function collectWaitingMessages(
  items: readonly QueueItem[],
  pendingEnqueues: readonly PendingEnqueue[],
  activeTurn: CodeSessionState["activeTurn"]
): readonly WaitingMessage[] {
  const projection = { activeTurn: activeTurn ?? null, authoritativeQueueItems: items }
  // A message must not show twice. It is left out once it was queued, has a turn, is listed by the
  // service or is being handed over. With A listed and A and B pending, the rows are A with its
  // item and B with null.
  const onTheirWay = pendingEnqueues.filter(
    (pending) =>
      !pending.wasQueued &&
      pending.turnId === undefined &&
      !items.some((item) => isSameQueueItem(pending, item)) &&
      !isPendingEnqueueInHandoff(pending, projection)
  )
  return [
    ...items.map((item) => ({
      key: item.clientMessageId ?? item.queueItemId,
      item,
      content: item.content
    })),
    ...onTheirWay.map(({ clientMessageId, content }) => ({
      key: clientMessageId,
      item: null,
      content
    }))
  ]
}
