import { useEffect } from "react"
import { VISIBILITIES, type ChatRecord } from "#shared/records/chat/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { composerDrafts } from "../../composer/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"
import { goOnWithKept } from "./goOnWithKept.ts"
import { keptRequests } from "./keptRequests.ts"

/** What is asked in the chat outlives the page. What an earlier page has left there goes on at once. */
export function useKeptRequests(
  conversation: ChatConversation,
  chat: ChatRecord | undefined
): void {
  const session = useSession()?.session
  const isNew = conversation.asked.chatId === null
  // Nothing of a temporary chat may stay on the disk.
  const isKept =
    !conversation.isTemporary && (isNew || (chat && chat.visibility !== VISIBILITIES.INCOGNITO))
  const store = session && isKept ? keptRequests(session) : null
  const drafts = session && composerDrafts(session)
  useEffect(() => {
    if (store && drafts) void goOnWithKept(conversation, store, drafts)
  }, [conversation, store, drafts])
}
