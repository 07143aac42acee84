import { memo } from "react"
import { IconClock } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { ConnectorRateLimitBlock, EnableConnectorBlock, EnableSkillBlock } from "../asking/index.ts"
import {
  getPendingCallbackKind,
  QuestionAnswerList,
  readQuestionAnswers,
  PartCard,
  type PartProps
} from "../message-parts/index.ts"

/** A place at which the answer waits, or has waited, for the user. */
export const TaskCallbackMessagePart = memo(function TaskCallbackMessagePart({
  part
}: PartProps<"task_callback">) {
  const t = useTranslations("Chat.message.callback")
  if (part.callbackName === "ask_user_question") {
    return <QuestionAnswerList pairs={readQuestionAnswers(part.input, part.result)} />
  }
  if (part.callbackName === "ask_enable_connector") return <EnableConnectorBlock part={part} />
  if (part.callbackName === "ask_enable_skill") return <EnableSkillBlock part={part} />
  if (part.callbackName === "ask_retry_or_continue_rate_limit") {
    return <ConnectorRateLimitBlock part={part} />
  }
  const kind = getPendingCallbackKind(part.callbackName)
  // The step that waits for a confirmation says so by itself; a tool of the app answers by itself.
  if (!kind || kind === "ask_user_confirmation" || kind === "ask_user_question") return null
  return <PartCard icon={IconClock} title={t(kind)} detail={t(part.result.status)} />
})
