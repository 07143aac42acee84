/*
 * Draws a session's waiting messages as a list of one-line previews with buttons to send, edit or
 * remove them. It keeps no state of its own: the parent passes the messages in order, the ids of
 * the steered and the edited one, and the callbacks. Each render works out from these which rows
 * show buttons, and a click only hands the row's queue item back, so a row changes when the parent
 * passes new props.
 */
import type { QueueItem } from "#shared/service/code/messages.ts"
import {
  IconArrowUp,
  IconPencil,
  IconTrash,
  passFocusOn,
  rowAttribute,
  SivoButton,
  SivoLoader
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getQueuedMessagePreview } from "./getQueuedMessagePreview.ts"

export interface WaitingMessage extends Pick<QueueItem, "content"> {
  /**
   * The React key of the row. SessionQueue uses the client message id both before and after the
   * service lists a message, so the row is kept, not built anew, when its item turns from null
   * into a queue item.
   */
  readonly key: string
  /** Null while the service has not taken it yet. */
  readonly item: QueueItem | null
}

export interface QueuedMessagesProps {
  readonly messages: readonly WaitingMessage[]
  readonly isPaused: boolean
  /**
   * Changes only the label of the first button. Whether the message steers the turn or begins one
   * is decided behind onSendNow.
   */
  readonly isTurnRunning: boolean
  /** The agent is about to read it. */
  readonly steeredItemId: string | null
  /** It stands in the composer. */
  readonly editedItemId: string | null
  /** Lets the running turn read it, or begins one with it. */
  readonly onSendNow: (item: QueueItem) => void
  /** Sends all that wait in a stopped queue, one after the other. */
  readonly onResume: () => void
  /**
   * Can be called only while editedItemId is null: the button is disabled in all rows as long as
   * one message is being edited.
   */
  readonly onEdit: (item: QueueItem) => void
  readonly onRemove: (item: QueueItem) => void
}

/** What was said while the agent was at work, in the order in which it will hear it. */
export function QueuedMessages({
  messages,
  isPaused,
  isTurnRunning,
  steeredItemId,
  editedItemId,
  onSendNow,
  onResume,
  onEdit,
  onRemove
}: QueuedMessagesProps) {
  const t = useTranslations("Code.composer.queue")
  // Hooks must run in the same order on every render, so this return stands after useTranslations.
  // With no messages the notice of a paused queue is not shown either.
  if (messages.length === 0) return null
  const fallbacks = {
    attachmentOnly: t("attachment_only"),
    linkedContentOnly: t("linked_content_only")
  }
  return (
    <section aria-label={t("name")} className="mb-2 rounded-dialog bg-muted px-2 py-1.5">
      {isPaused && (
        <div className="flex items-center gap-2 ps-2 text-ui-sm text-muted">
          <p className="min-w-0 flex-1 py-1">{t("paused")}</p>
          <SivoButton variant="ghost" size="sm" onClick={onResume}>
            {t("resume")}
          </SivoButton>
        </div>
      )}
      {/* With room for the ring around a button that has the focus. */}
      <ol className="-m-1 max-h-42 overflow-y-auto p-1">
        {messages.map(({ key, item, content }) => {
          // A message without an item has no queue id yet, so it is neither steered nor edited.
          // Its row shows the preview alone, without loader or buttons, since the callbacks need a
          // queue item.
          const isSteered = item !== null && item.queueItemId === steeredItemId
          const isEdited = item !== null && item.queueItemId === editedItemId
          const preview = getQueuedMessagePreview(content, fallbacks)
          return (
            <li
              key={key}
              ref={passFocusOn}
              {...rowAttribute}
              className="flex h-8 items-center gap-0.5 ps-2 text-ui-sm"
            >
              <span
                dir="auto"
                title={preview}
                className="min-w-0 flex-1 truncate data-muted:text-subtle"
                data-muted={isEdited || isSteered ? "" : undefined}
              >
                {preview}
              </span>
              {isSteered && <SivoLoader size="xs" aria-label={t("steering")} />}
              {item && !isSteered && !isEdited && (
                <>
                  <SivoButton
                    variant="ghost"
                    size="sm"
                    mode="icon-only"
                    icon={IconArrowUp}
                    aria-label={isTurnRunning ? t("steer") : t("send")}
                    onClick={() => onSendNow(item)}
                  />
                  <SivoButton
                    variant="ghost"
                    size="sm"
                    mode="icon-only"
                    icon={IconPencil}
                    aria-label={t("edit")}
                    isDisabled={editedItemId !== null}
                    onClick={() => onEdit(item)}
                  />
                  <SivoButton
                    variant="ghost"
                    size="sm"
                    mode="icon-only"
                    icon={IconTrash}
                    aria-label={t("remove")}
                    onClick={() => onRemove(item)}
                  />
                </>
              )}
            </li>
          )
        })}
      </ol>
    </section>
  )
}
