import { useEffect, useSyncExternalStore } from "react"
import { useSession } from "../../../service/account/index.ts"
import { getDraftStore } from "../../composer/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"
import { openConversation, showChatConversation } from "../chatConversations.ts"
import { asideChats } from "./AsideChats.ts"
import { findKeptRequests, type RequestStore } from "./keptRequests.ts"

/** New chats whose first question has not got through, also those of an earlier page. */
export function useAsideChats(): readonly ChatConversation[] {
  const session = useSession()?.session
  const store = session && getDraftStore(session)
  useEffect(() => {
    if (store) void goOn(store)
  }, [store])
  return useSyncExternalStore(asideChats.subscribe, asideChats.getChats)
}

async function goOn(store: RequestStore): Promise<void> {
  for (const left of await findKeptRequests(store, "aside")) {
    const { request } = left
    const isKnown = asideChats
      .getChats()
      .some((chat) => chat.getState().unsent?.request.requestId === request.requestId)
    if (isKnown || request.mode !== "append") continue
    const { productType, projectId = null } = request
    const chat = openConversation({ productType, projectId })
    chat.keepUnsentIn(store)
    void chat.goOnWith(left)
    asideChats.put(chat)
    // Nobody looks at it.
    showChatConversation(chat)()
  }
}
