import { useMemo, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ChatMessage, ChunkOf, ProductType } from "#shared/records/chat/index.ts"
import type { UserSession } from "#shared/service/session.ts"
import { cn } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { MessageContext } from "../message-model/index.ts"
import {
  WorkChatLinkOpener,
  MessageGuardrailsAlert,
  OmittedContent,
  UserMessage
} from "../message-parts/index.ts"
import { AssistantMessage } from "./AssistantMessage.tsx"

export interface MessageProps {
  readonly message: ChatMessage
  /** An answer of this chat is on its way. */
  readonly isGenerating: boolean
  readonly isReadOnly: boolean
  readonly isLastTurn: boolean
  readonly isLastMessage: boolean
  readonly handleEdit: (message: ChatMessage) => void
  readonly handleRewrite: (message: ChatMessage) => void
  readonly handleToolCallConfirmation: (
    toolCall: ChunkOf<"tool_call">,
    answer: "allow" | "deny"
  ) => void
  readonly user: UserSession["user"] | null
  readonly session: UserSession | null
  readonly productType: ProductType
  /** What the request of an answer had switched on. */
  readonly features?: readonly string[] | undefined
  /** The chat's documents, in all their versions. */
  readonly canvas?: readonly CanvasRecord[] | undefined
  readonly incognito?: boolean | undefined
  /** Below what was said. */
  readonly children?: ReactNode
}

/**
 * One message of a conversation, with the reading column around it. It is as wide as the page, so that
 * what hangs in the margins belongs to it: the browser then leaves out messages that are not in sight.
 */
export function Message(props: MessageProps) {
  const { message, children } = props
  const { chatId, id, version, role, workflowExecution } = message
  const t = useTranslations("Chat.message")
  const context = useMemo(
    () => ({ chatId, id, version, workflowExecution }),
    [chatId, id, version, workflowExecution]
  )
  return (
    <MessageContext value={context}>
      <article
        aria-label={t(role === "user" ? "from_user" : "from_assistant")}
        data-message-id={id}
        data-message-version={version}
        data-chat-shell-awaits={message.contentOmitted ? "" : undefined}
        className={cn(
          "group/message w-full [contain-intrinsic-block-size:auto_200px] [content-visibility:auto]",
          // With a bar below it a question has its distance from the answer. Boxes have a ring around them.
          !children ? "py-3" : role === "user" ? "pt-3" : "pt-px pb-3"
        )}
      >
        <div className="relative mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))]">
          {message.guardrails && <MessageGuardrailsAlert blocks={message.guardrails} />}
          {role === "assistant" && !message.contentOmitted ? (
            <WorkChatLinkOpener>
              <AssistantMessage {...props} />
            </WorkChatLinkOpener>
          ) : (
            <>
              {message.contentOmitted ? (
                <OmittedContent message={message} />
              ) : (
                <UserMessage message={message} />
              )}
              {children}
            </>
          )}
        </div>
      </article>
    </MessageContext>
  )
}
