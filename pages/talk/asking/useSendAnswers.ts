import { isSameMessage, type ChatMessage, type MessageKey } from "#shared/records/chat/index.ts"
import type { TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useTalkHost } from "../host/index.ts"

/** "late" when another window has answered before. */
export type SendingOutcome = "taken" | "lost" | "late"

export type SendAnswers = (
  message: MessageKey,
  results: TaskCallbackAnswer[],
  /** Whether a message, as the page knows it by now, still waits for them. */
  isAwaited: (known: ChatMessage | undefined) => boolean
) => Promise<SendingOutcome>

/** Gives what sends the user's answers to a message that waits. Whoever comes too late is told. */
export function useSendAnswers(): SendAnswers {
  const t = useTranslations("Chat.asking")
  const { conversation } = useTalkHost()
  return async (message, results, isAwaited) => {
    const isStillAwaited = () =>
      isAwaited(conversation.messages.find((known) => isSameMessage(known, message)))
    if (!isStillAwaited()) await conversation.refreshMessages()
    else if (await conversation.onTaskCallbackResume(message, results)) return "taken"
    if (isStillAwaited()) return "lost"
    toast.info(t("answered_elsewhere"))
    return "late"
  }
}
