/*
 * Deletes a chat on the service first, and only after that succeeds leaves it, takes it out of the
 * lists and closes its approval prompts.
 */
import { useMutation } from "@tanstack/react-query"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { useCloseChatApprovalPrompts } from "../approvals/index.ts"
import { useLeaveDeletedChat } from "./useLeaveDeletedChat.ts"

export function useDeleteChat(): (chat: { readonly id: string }) => Promise<void> {
  const t = useTranslations("Chat.header")
  const leaveDeletedChat = useLeaveDeletedChat()
  const closeApprovalPrompts = useCloseChatApprovalPrompts()
  const { mutateAsync } = useMutation(procedureUtils.chat.delete.mutationOptions(), queryClient)
  return async ({ id }) => {
    try {
      await mutateAsync({ id })
    } catch {
      toast.error(t("delete_failed"))
      // Going on from here would drop a chat from the lists that the service has not confirmed as
      // deleted.
      return
    }
    leaveDeletedChat(id)
    // They would stay on the disk, and nobody could answer them.
    closeApprovalPrompts(id).catch(() => {})
  }
}
