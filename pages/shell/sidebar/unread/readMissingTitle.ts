import {
  findListChat,
  findProjectListChat,
  renameChatInLists
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getChatTitle } from "../../../talk/chat-actions/index.ts"

/** The service finds a title a little after the answer. */
const titleDelayMs = 3000

/** Names a chat in the lists whose first answer ended while the user was elsewhere, or the app closed. */
export async function readMissingTitle(id: string): Promise<void> {
  if (!lacksTitle(id)) return
  await new Promise((resolve) => setTimeout(resolve, titleDelayMs))
  if (!lacksTitle(id)) return
  const read = { ...procedureUtils.chat.byId.queryOptions({ id }), staleTime: 0 }
  // Without an answer the chat keeps its place and gets its title with the next reading of the list.
  const chat = await queryClient.fetchQuery(read).catch(() => null)
  if (!chat) return
  const { title, generatedTitle, userTitle } = chat
  renameChatInLists(queryClient, id, { title, generatedTitle, userTitle })
}

function lacksTitle(id: string): boolean {
  const found =
    findListChat(queryClient, procedureUtils.chat.last.pathKey(), id) ??
    findProjectListChat(queryClient, procedureUtils.project.byId.pathKey(), id)
  return found !== undefined && !getChatTitle(found.chat)
}
