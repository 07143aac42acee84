import { useEffect, useSyncExternalStore } from "react"
import { useSession } from "../../../service/account/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"
import { openConversation, showChatConversation } from "../chatConversations.ts"
import { asideChats } from "./AsideChats.ts"
import { findKeptRequests, keptRequests, type RequestStore } from "./keptRequests.ts"

type PrepareChat = (chat: ChatConversation) => void

/**
 * New chats whose first question has not got through, also those of an earlier page. Nobody looks at these:
 * `prepare` gives them what a page gives the chat that it shows. Keep the same one.
 */
export function useAsideChats(prepare: PrepareChat): readonly ChatConversation[] {
  const session = useSession()?.session
  const store = session && keptRequests(session)
  useEffect(() => {
    if (store) void goOn(store, prepare)
  }, [store, prepare])
  return useSyncExternalStore(asideChats.subscribe, asideChats.getChats)
}

async function goOn(store: RequestStore, prepare: PrepareChat): Promise<void> {
  for (const left of await findKeptRequests(store, "aside")) {
    const { request } = left
    const isKnown = asideChats
      .getChats()
      .some((chat) => chat.getState().unsent?.request.requestId === request.requestId)
    if (isKnown || request.mode !== "append") continue
    const { productType, projectId = null } = request
    const chat = openConversation({ productType, projectId })
    chat.keepUnsentIn(store)
    prepare(chat)
    void chat.goOnWith(left)
    asideChats.put(chat)
    // Nobody looks at it.
    showChatConversation(chat)()
  }
}
