import { skipToken, useQuery } from "@tanstack/react-query"
import { useParams } from "@tanstack/react-router"
import { VISIBILITIES } from "#shared/records/chat/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { getAppNameFromSetting, useAppSetting } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getChatTitle } from "../../../talk/chat-actions/index.ts"

/** What the window is called while a chat is open; null as long as the address names none. */
export function useChatDocumentTitle(): string | null {
  const { chatId }: { readonly chatId?: string } = useParams({ strict: false })
  const appName = getAppNameFromSetting(useAppSetting("appName"), useLocale())
  const read = procedureUtils.chat.byId.queryOptions(chatId ? { id: chatId } : skipToken)
  // The page itself asks for the chat.
  const { data: chat } = useQuery({ ...read, enabled: false }, queryClient)
  if (chatId === undefined) return null
  // Nobody knows what a browser or a desktop does with the titles of its windows.
  if (!chat || chat.visibility === VISIBILITIES.INCOGNITO) return appName
  return getChatTitle(chat) || appName
}
