import { useCallback, useRef, useState, type ReactNode } from "react"
import { useTranslations } from "../../base/i18n/index.ts"
import { ReviewCommentSelectionPopover, type SelectedPassage } from "../../talk/passages/index.ts"
import { ChatShell, type EarlierHistory, type Placement } from "../../talk/scroll/index.ts"
import type { ThreadItem, TodoList } from "../session/index.ts"
import { CodeChatShellFloatingSlot } from "./CodeChatShellFloatingSlot.tsx"
import { EarlierConversationMark } from "./items/EarlierConversationMark.tsx"
import { SessionThreadItem } from "./items/SessionThreadItem.tsx"
import { TranscriptNotes, TranscriptNotesProvider } from "./items/TranscriptNotes.tsx"
import { SessionTurnRail } from "./turn-rail/SessionTurnRail.tsx"

export interface SessionThreadProps {
  /** A new session keeps its own when the service has given it an id. */
  readonly conversationKey: string
  /** Where its reader was is kept under this. */
  readonly readingKey?: string
  readonly items: readonly ThreadItem[]
  /** What the agent has set out to do, by the item that shows it. */
  readonly todoListByItemKey: ReadonlyMap<string, TodoList>
  /** Of the last message that the user has sent on this page. */
  readonly requestKey: string | null
  readonly earlierHistory?: EarlierHistory
  /** Above the first message, and below the last one. */
  readonly startSlot?: ReactNode
  readonly endSlot?: ReactNode
  readonly loadingContent?: ReactNode
  /** The button to the end goes when it is pressed, and the focus would go with it. */
  readonly onEndReached?: () => void
  /** Takes a remark on a passage of an answer. */
  readonly onComment?: (selected: SelectedPassage, comment: string) => void
  /** Sends such a remark without waiting for the next message. */
  readonly onSendComment?: (selected: SelectedPassage, comment: string) => void
}

/** The conversation of a coding session, on the same page as those of chats. */
export function SessionThread({
  conversationKey,
  readingKey,
  items,
  todoListByItemKey,
  requestKey,
  earlierHistory,
  startSlot,
  endSlot,
  loadingContent,
  onEndReached,
  onComment,
  onSendComment
}: SessionThreadProps) {
  const t = useTranslations("Code.session.thread")
  const frame = useRef<HTMLDivElement>(null)
  const [placement, setPlacement] = useState<Placement | null>(null)
  const showItem = useCallback(
    (itemKey: string) =>
      setPlacement((before) => ({ itemKey, request: (before?.request ?? 0) + 1 })),
    []
  )
  const lastKey = items.at(-1)?.key
  const drawItem = useCallback(
    (item: ThreadItem) => (
      <>
        <TranscriptNotes beforeKey={item.key} />
        <SessionThreadItem
          item={item}
          todoList={todoListByItemKey.get(item.key)}
          isLast={item.key === lastKey}
        />
        {item.key === lastKey && <TranscriptNotes beforeKey={null} />}
      </>
    ),
    [todoListByItemKey, lastKey]
  )
  const question = items.findLast(({ type }) => type === "user-message") ?? items.at(-1)
  const isGenerating = items.some((item) => item.type === "assistant-message" && item.isGenerating)
  return (
    <div ref={frame} className="@container/session relative flex min-h-0 flex-1 flex-col">
      <TranscriptNotesProvider items={items}>
        <ChatShell
          conversationKey={conversationKey}
          readingKey={readingKey}
          label={t("conversation")}
          items={items}
          getItemKey={getItemKey}
          renderItem={drawItem}
          activeExchange={question && { itemKey: question.key, isGenerating }}
          requestKey={requestKey}
          placement={placement}
          earlierHistory={earlierHistory}
          contentStartSlot={
            startSlot ??
            (earlierHistory?.status === "none" && items[0] && (
              <EarlierConversationMark key={items[0].key} />
            ))
          }
          contentEndSlot={endSlot}
          loadingContent={loadingContent}
          renderFloatingSlot={({ isAtEnd, scrollToEnd }) => (
            <CodeChatShellFloatingSlot
              isAtEnd={isAtEnd}
              label={t("scroll_to_end")}
              scrollToEnd={() => {
                scrollToEnd()
                onEndReached?.()
              }}
            />
          )}
        />
      </TranscriptNotesProvider>
      <SessionTurnRail items={items} frame={frame} onSelect={showItem} />
      {onComment && (
        <ReviewCommentSelectionPopover
          frame={frame}
          rootSelector="[data-commentable]"
          onAdd={onComment}
          onSend={onSendComment}
        />
      )}
    </div>
  )
}

const getItemKey = ({ key }: ThreadItem): string => key
