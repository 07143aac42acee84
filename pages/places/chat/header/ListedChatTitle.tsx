import { findListChat } from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getChatTitle } from "../../../talk/chat-actions/index.ts"

/** What the chat is called, from the sidebar's lists, while the service has not told more of it. */
export function ListedChatTitle({ chatId }: { readonly chatId: string }) {
  const listed = findListChat(queryClient, procedureUtils.chat.last.pathKey(), chatId)
  return (
    listed && (
      <h1 dir="auto" className="min-w-0 truncate text-ui-sm font-medium voice-plain">
        {getChatTitle(listed.chat)}
      </h1>
    )
  )
}
