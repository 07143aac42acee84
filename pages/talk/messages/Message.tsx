/*
 * Gives each message of a chat its frame and picks what fills it. The ids, version and workflow
 * execution go into a context for the parts below; the role and `contentOmitted` then choose
 * between the answer, the question and `OmittedContent`. An answer receives `children` through its
 * props and places them itself, while in the other cases they follow the content here.
 */
import { useMemo, type ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ChatMessage, ChunkOf, ProductType } from "#shared/records/chat/index.ts"
import type { UserSession } from "#shared/service/session.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { MessageContext } from "../message-model/index.ts"
import {
  WorkChatLinkOpener,
  MessageGuardrailsAlert,
  OmittedContent,
  UserMessage
} from "../message-parts/index.ts"
import { AssistantMessage } from "./AssistantMessage.tsx"
import { MessageColumn } from "./MessageColumn.tsx"

/**
 * These are also the props of `MessageBar`, so the handlers are declared here although `Message`
 * itself calls none of them.
 */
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

/** One message of a conversation, with the reading column around it. */
export function Message(props: MessageProps) {
  const { message, children } = props
  const { chatId, id, version, role, workflowExecution } = message
  const t = useTranslations("Chat.message")
  // Memoized on the four fields rather than on `message`: a new message object with the same
  // values keeps the same context object, so its readers are not redrawn for it.
  const context = useMemo(
    () => ({ chatId, id, version, workflowExecution }),
    [chatId, id, version, workflowExecution]
  )
  // Omitted content of either role ends up in `OmittedContent`. Only then does the column carry
  // `data-chat-shell-awaits`, as React leaves out an attribute whose value is undefined.
  return (
    <MessageContext value={context}>
      <MessageColumn
        aria-label={t(role === "user" ? "from_user" : "from_assistant")}
        data-message-id={id}
        data-message-version={version}
        data-chat-shell-awaits={message.contentOmitted ? "" : undefined}
        isQuestion={role === "user"}
        hasBar={Boolean(children)}
      >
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
      </MessageColumn>
    </MessageContext>
  )
}
