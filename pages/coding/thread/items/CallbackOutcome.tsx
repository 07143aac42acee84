import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  MessageUserBubble,
  QuestionAnswerList,
  readQuestionAnswers
} from "../../../talk/message-parts/index.ts"
import { getConfirmationViewState } from "./getConfirmationViewState.ts"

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

/** Empty for a bare no; undefined where nothing was refused. */
function readDenialReason({ callbackName, result }: ChunkOf<"task_callback">): string | undefined {
  if (callbackName === "ask_user_confirmation") {
    const state = getConfirmationViewState(result)
    if (state.type === "denied") return state.reason
    return state.type === "denied_silently" ? "" : undefined
  }
  if (callbackName !== "ask_user_permission" || result.status !== "submitted") return undefined
  const { optionId, confirmed, reason } = isRecord(result.value) ? result.value : {}
  if (confirmed === false) return typeof reason === "string" ? reason.trim() : ""
  return optionId === "deny" ? "" : undefined
}
