import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  MessageUserBubble,
  QuestionAnswerList,
  readQuestionAnswers
} from "../../../talk/message-parts/index.ts"
import { readDenialReason } from "../../session/index.ts"

/**
 * What came of something that the agent has asked. While it waits, the card above the composer asks, and
 * the steps say so.
 */
export function CallbackOutcome({ callback }: { readonly callback: ChunkOf<"task_callback"> }) {
  const t = useTranslations("Code.session.thread")
  const { callbackName, input, result } = callback
  if (result.status === "pending") return null
  if (callbackName === "ask_user_question") {
    return <QuestionAnswerList pairs={readQuestionAnswers(input, result)} />
  }
  const reason = readDenialReason(callback)
  return reason === undefined ? null : (
    <div className="flex flex-col items-end gap-1.5">
      <p className="text-ui-sm text-muted">{t("denied")}</p>
      {reason && <MessageUserBubble className="whitespace-pre-wrap">{reason}</MessageUserBubble>}
    </div>
  )
}
