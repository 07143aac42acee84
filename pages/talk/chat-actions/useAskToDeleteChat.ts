/*
 * Asks before a chat is deleted and starts the deletion only from the confirming button. The
 * question names the chat by its title, or by the untitled label when getChatTitle gives an empty
 * string.
 */
import type { ChatRecord } from "#shared/records/chat/index.ts"
import { useSivoConfirmDialog } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { getChatTitle } from "./getChatTitle.ts"
import { useDeleteChat } from "./useDeleteChat.ts"

type NamedChat = Pick<ChatRecord, "id" | "userTitle" | "generatedTitle" | "title">

export function useAskToDeleteChat(): (chat: NamedChat) => void {
  const t = useTranslations("Chat")
  const { confirm } = useSivoConfirmDialog()
  const deleteChat = useDeleteChat()
  return (chat) =>
    confirm({
      title: t("delete_dialog.title"),
      description: t("delete_dialog.description", {
        messageTitle: getChatTitle(chat) || t("header.untitled")
      }),
      confirm: {
        label: t("delete_dialog.delete"),
        isDestructive: true,
        // A failed request doesn't reject here: useDeleteChat catches it and shows a toast.
        onClick: () => deleteChat(chat)
      }
    })
}
