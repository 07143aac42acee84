import { useCallback } from "react"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { ChatConversation } from "./ChatConversation.ts"

/** Gives a function that ends the running answer, and says so when that fails. */
export function useStopAnswer(conversation: ChatConversation): () => Promise<void> {
  const t = useTranslations("Chat.page")
  return useCallback(async () => {
    if (!(await conversation.stop())) toast.error(t("stop_failed"))
  }, [conversation, t])
}
