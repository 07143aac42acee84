/*
 * Finds out what the newest answer waits for and renders the matching control, with a line for
 * screen readers. Only the last message counts, and it must be an assistant's that waits on the
 * user; permission is looked for first, then a question, then cards, app calls and files. A
 * workflow's input has its turn only when no message waits. The taker ref is handed down to the
 * questions and the workflow input, and useIsAsked tells other code whether a question is open.
 */
import type { RefObject } from "react"
import type { ChatMessage, ContentChunk } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { awaitsDesktopApproval, PendingApproval } from "../approvals/index.ts"
import {
  asksForConfirmation,
  getPendingQuestion,
  hasPendingCallbackCard,
  PendingQuestions,
  PendingToolConfirmation,
  type AnswerTaker
} from "../asking/index.ts"
import { useChat, isWaitingOnUser } from "../conversation/index.ts"
import { legacyExecuteToolType } from "../message-model/index.ts"
import { PendingAppCalls } from "../web-apps/index.ts"
import { PendingWorkflowInput } from "../workflows/index.ts"
import { useAnswersRefusal } from "./error-card/useAnswersRefusal.ts"

/** The chat's newest answer, while it waits for the user. */
function useWaitingMessage(): ChatMessage | null {
  const last = useChat().messages.at(-1)
  // A canceled answer never counts as waiting, even if its content still asks for something.
  const isWaiting =
    last?.role === "assistant" && last.generationStatus !== "canceled" && isWaitingOnUser(last)
  return isWaiting ? last : null
}

/** Whether the composer takes the answer to a question. */
export function useIsAsked(): boolean {
  // Keeps the same precedence as PendingInteraction: while permission is asked for, a question in
  // the same message doesn't count.
  const message = useWaitingMessage()
  return message !== null && !asksForConfirmation(message) && getPendingQuestion(message) !== null
}

/** The chat's newest answer, when it may run a workflow and is complete. */
function useWorkflowMessage(): ChatMessage | null {
  const { isGenerating, messages } = useChat()
  const last = messages.at(-1)
  const hasWorkflow = last?.contentChunks?.some(
    (chunk) =>
      (chunk.type === "tool_call" && chunk.toolType === "workflow") ||
      chunk.type === legacyExecuteToolType
  )
  // While the chat is generating there is no workflow message, so the input can't appear before
  // the answer is done.
  return last && hasWorkflow && !isGenerating ? last : null
}

const callsApp = (chunks: readonly ContentChunk[]): boolean =>
  getPendingTaskCallbackChunks(chunks).some(
    ({ callbackName }) => callbackName === "client_tool_call"
  )

export interface PendingInteractionProps {
  readonly isTemporary: boolean
  readonly taker: RefObject<AnswerTaker | null>
}

/** What the chat's newest answer wants to know before it goes on. Stands above the composer. */
export function PendingInteraction({ isTemporary, taker }: PendingInteractionProps) {
  const t = useTranslations("Chat")
  const message = useWaitingMessage()
  const refusal = useAnswersRefusal()
  const workflowMessage = useWorkflowMessage()
  // Leave comes first: what may not be done need not be asked about.
  const isAskingForLeave = message !== null && asksForConfirmation(message)
  const pending = message && !isAskingForLeave ? getPendingQuestion(message) : null
  // This and the next two don't exclude each other: each needs only that neither leave nor a
  // question is pending, so an app call and a file approval can stand together. A callback card is
  // announced here but not rendered.
  const isAskingInMessage =
    message !== null && !isAskingForLeave && !pending && hasPendingCallbackCard(message)
  const isCallingApp =
    message !== null && !isAskingForLeave && !pending && callsApp(message.contentChunks ?? [])
  const isAskingAboutFiles =
    message !== null && !isAskingForLeave && !pending && awaitsDesktopApproval(message)
  // The status region is there even when empty, since screen readers report changes within a
  // region they already know.
  return (
    <>
      {/* Whoever hears the page may be in the middle of a message. */}
      <div role="status" className="sr-only">
        {isAskingForLeave && t("tool_confirmation.announcement")}
        {pending && t("user_questions.announcement")}
        {isAskingInMessage && t("callback_cards.announcement")}
        {isCallingApp && t("app_calls.announcement")}
        {isAskingAboutFiles && t("chat_input.local_folder.approval_prompt.announcement")}
      </div>
      {isAskingForLeave && <PendingToolConfirmation {...{ message, refusal, isTemporary }} />}
      {message && pending && (
        <PendingQuestions
          message={message}
          pending={pending}
          refusal={refusal}
          isTemporary={isTemporary}
          taker={taker}
        />
      )}
      {isCallingApp && <PendingAppCalls message={message} />}
      {isAskingAboutFiles && <PendingApproval message={message} isTemporary={isTemporary} />}
      {!message && workflowMessage && (
        <PendingWorkflowInput message={workflowMessage} taker={taker} />
      )}
    </>
  )
}
