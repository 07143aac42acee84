import type { Entries } from "../../../service/kept/index.ts"
import type { ChatConversation } from "../ChatConversation.ts"
import { getEditDraftName } from "../container/draftNames.ts"
import { findKeptRequests, forgetRequest, isAskedIn, type RequestStore } from "./keptRequests.ts"
import { getUnsentQuestionKey } from "./showUnsent.ts"

/** Nobody has seen a chat since the page began. */
let isStart = true

/** Takes over what an earlier page has left in the chat. */
export async function goOnWithKept(
  conversation: ChatConversation,
  store: RequestStore,
  /** Of the composers. */
  drafts: Entries<unknown>
): Promise<void> {
  const isFirst = isStart
  isStart = false
  conversation.keepUnsentIn(store)
  const unsent = await findKeptRequests(store, "unsent")
  const made = isFirst ? await findKeptRequests(store, "made") : []
  for (const sent of made) forgetRequest(store, sent)
  const left = [...unsent, ...made]
  const own = left.find(({ request }) => isAskedIn(request, conversation.asked))
  if (!own) return
  const { id = "" } = getUnsentQuestionKey(own) ?? {}
  await drafts.whenLoaded()
  const isEdited = drafts.find(getEditDraftName(conversation.draftName, id)).length > 0
  await conversation.goOnWith(own, isEdited)
}
