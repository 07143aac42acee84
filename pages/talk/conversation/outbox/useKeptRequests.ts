import { useEffect } from "react"
import { VISIBILITIES, type ChatRecord } from "#shared/records/chat/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { getDraftStore } from "../../composer/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"
import { getEditDraftName } from "../container/useEditedMessage.ts"
import { findKeptRequests, forgetRequest, isAskedIn, type RequestStore } from "./keptRequests.ts"
import { getUnsentQuestionKey } from "./showUnsent.ts"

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
  const store = session && isKept ? getDraftStore(session) : null
  useEffect(() => {
    if (store) void goOn(conversation, store)
  }, [conversation, store])
}

/** Nobody has seen a chat since the page began. */
let isStart = true

async function goOn(conversation: ChatConversation, store: RequestStore): Promise<void> {
  const isFirst = isStart
  isStart = false
  conversation.keepUnsentIn(store)
  const unsent = await findKeptRequests(store, "unsent")
  const made = isFirst ? await findKeptRequests(store, "made") : []
  for (const sent of made) forgetRequest(store, sent, "made")
  const left = [...unsent, ...made]
  const own = left.find(({ request }) => isAskedIn(request, conversation.asked))
  if (!own) return
  const { id = "" } = getUnsentQuestionKey(own) ?? {}
  const isEdited = store.find(getEditDraftName(conversation.draftName, id)).length > 0
  await conversation.goOnWith(own, isEdited)
}
