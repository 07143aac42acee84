import { useCallback } from "react"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { ChatConversation } from "./ChatConversation.ts"
import { asideChats } from "./outbox/AsideChats.ts"

/** Gives a function that takes back a question which has not got through. The user can undo it for a while. */
export function useWithdrawQuestion(): (conversation: ChatConversation) => void {
  const t = useTranslations("Chat.unsent")
  return useCallback(
    (conversation) => {
      const isAside = asideChats.getChats().includes(conversation)
      const bringBack = conversation.dropUnsent()
      const undo = (): void => {
        bringBack()
        if (isAside) asideChats.put(conversation)
      }
      toast({ title: t("withdrawn"), actions: [{ children: t("undo"), onClick: undo }] })
    },
    [t]
  )
}
