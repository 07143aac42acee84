/*
 * Connects a new conversation to this computer's folders without a mounted chat component. It
 * applies only to lasting work chats when the setting is on and the api is there; others are left
 * untouched.
 */
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import type { ChatConversation } from "../../conversation/index.ts"
import { useReportingLocalFolderApi } from "../desktop/usePageLocalFolderApi.ts"
import { followNewChat } from "./draftFolders.ts"
import { readForPlace } from "./useChatLocalFolderForRequests.ts"

type NewConversation = Pick<
  ChatConversation,
  "asked" | "isTemporary" | "place" | "shareComputer" | "subscribe"
>

/** Gives what lets a new chat have its folders although no page shows it. */
export function useShareFoldersWith(): (conversation: NewConversation) => void {
  const isOn = useAppSetting("oskaWorkLocalFolderEnabled").value
  const page = useReportingLocalFolderApi(isOn)
  return useSivoStableCallback((conversation) => {
    const { asked, isTemporary } = conversation
    if (!page.api || asked.productType !== PRODUCT_TYPES.WORK || isTemporary) return
    // The place comes with each request, so one sent after the chat has its id first tries to move
    // the draft's folders.
    conversation.shareComputer((place) => readForPlace(page, place))
    followNewChat(page.api, conversation)
  })
}
