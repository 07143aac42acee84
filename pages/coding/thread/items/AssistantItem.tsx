import { memo, useMemo } from "react"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import { IconForkSession, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  MessageAction,
  MessageColumn,
  MessageInteractionContainer,
  MessageInteractionSection
} from "../../../talk/messages/index.ts"
import type { CodeMessagePart, AssistantMessageItem, TodoList } from "../../session/index.ts"
import { useSessionThreadHost } from "../../session/index.ts"
import { TurnFailureNoticeView } from "../failures/TurnFailureNoticeView.tsx"
import { TodoListCard } from "../todos/TodoListCard.tsx"
import { CopyTextButton } from "./CopyTextButton.tsx"
import { ConversationSummaryNotice } from "./notices.tsx"
import { PartView } from "./PartView.tsx"
import { ThinkingLine } from "./ThinkingLine.tsx"

interface AssistantItemProps {
  readonly item: AssistantMessageItem
  /** Of a turn that runs or has failed. */
  readonly todoList: TodoList | undefined
  readonly isLast: boolean
}

/** What the agent has done and said in one turn. */
export const AssistantItem = memo(function AssistantItem({
  item,
  todoList,
  isLast
}: AssistantItemProps) {
  const t = useTranslations("Code.session.thread")
  const { isGenerating, parts, turnError, turnHookStop, message } = item
  // The host comes from a hook and not from a prop, so a change in it still reaches this component
  // through `memo`.
  const host = useSessionThreadHost()
  const lastPart = parts.at(-1)
  // Steps at the end and a pending callback already show what is going on, so the line stays away.
  // It does appear after a text, and before the first part, when `lastPart` is undefined.
  const isThinking = isGenerating && lastPart?.type !== "harness_steps" && !isWaiting(lastPart)
  const text = useMemo(() => readAnswer(parts), [parts])
  // Hangs on the chunks alone, so a change elsewhere in the item does not filter them again.
  const { summaries, beginnings, goalNotices } = useMemo(
    () => readNotices(message.contentChunks),
    [message.contentChunks]
  )
  return (
    <MessageColumn
      isQuestion={false}
      hasBar
      aria-label={t("from_agent")}
      aria-busy={isGenerating}
      data-message-id={item.id}
    >
      <div data-commentable className="relative flex flex-col gap-3.5">
        {summaries.map(({ id, text: summary }) => (
          <ConversationSummaryNotice key={id} text={summary} />
        ))}
        <GoalNotices notices={beginnings} />
        {parts.map((part) => (
          <PartView
            key={part.type === "task_callback" ? part.callbackId : keyOf(part)}
            part={part}
            isActive={isGenerating && part === lastPart}
          />
        ))}
        <GoalNotices notices={goalNotices} />
        {isThinking && <ThinkingLine item={item} />}
        {todoList && <TodoListCard list={todoList} isGenerating={isGenerating} />}
        {turnHookStop && (
          <p className="text-ui-sm wrap-anywhere text-muted">
            {t("hook_stop", { name: turnHookStop.hookName, reason: turnHookStop.message })}
          </p>
        )}
        {turnError && (
          <TurnFailureNoticeView turnError={turnError}>
            {host.retryTurn && host.retryableItemKey === item.key && (
              <SivoButton
                variant="secondary"
                isLoading={host.isRetrying}
                onClick={() => host.retryTurn?.(item)}
                className="mt-2"
              >
                {t("retry")}
              </SivoButton>
            )}
          </TurnFailureNoticeView>
        )}
      </div>
      <MessageInteractionContainer
        isLastMessage={isLast}
        hide={isGenerating || parts.some(isWaiting)}
      >
        <MessageInteractionSection className="-ms-1.5 gap-0.5">
          {text && <CopyTextButton text={text} />}
          {host.forkAfter && item.forkEntryId !== undefined && (
            <MessageAction
              icon={IconForkSession}
              label={t("fork.action")}
              onClick={() => host.forkAfter?.(item)}
            />
          )}
        </MessageInteractionSection>
      </MessageInteractionContainer>
    </MessageColumn>
  )
})

/**
 * Called once above the parts and once below; an empty list draws nothing.
 */
const GoalNotices = ({ notices }: { readonly notices: readonly ChunkOf<"goal_notice">[] }) =>
  notices.map(({ noticeId, message }) => (
    <p key={noticeId} dir="auto" className="text-ui-sm text-muted">
      {message}
    </p>
  ))

/**
 * Takes undefined too, as the last of no parts, and then says false. A callback that has been
 * answered no longer counts as waiting.
 */
const isWaiting = (part: CodeMessagePart | undefined): boolean =>
  part?.type === "task_callback" && part.result.status === "pending"

/**
 * An app's resource goes by its tool call, with a prefix that keeps it apart from a part that has
 * the same id. Callbacks are excluded by type, since the caller keys them by `callbackId`.
 */
const keyOf = (part: Exclude<CodeMessagePart, ChunkOf<"task_callback">>): string =>
  part.type === "mcp_app_resource" ? `app:${part.toolCall.id}` : part.id

/**
 * What the copy button takes: the texts without steps, callbacks or apps. "Done. ", some steps and
 * "Next?" become "Done.", an empty line and "Next?". Without a text part the result is empty, and
 * the button is not drawn.
 */
const readAnswer = (parts: readonly CodeMessagePart[]): string =>
  parts.flatMap((part) => (part.type === "text" ? part.text.trim() : [])).join("\n\n")

/**
 * Splits the notices by their event: `continued` goes above the parts, each other event below
 * them. Filtering keeps the order of the chunks within each group.
 */
function readNotices(chunks: readonly ContentChunk[]) {
  const notices = chunks.filter((chunk) => chunk.type === "goal_notice")
  return {
    summaries: chunks.filter((chunk) => chunk.type === "summary"),
    /** With them the turn began. */
    beginnings: notices.filter(({ event }) => event === "continued"),
    goalNotices: notices.filter(({ event }) => event !== "continued")
  }
}
