import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { reportNewChatStarted } from "../../../parts/chat-lists/index.ts"
import { getProductChatRoute, useAppNavigationActions } from "../../../service/navigation/index.ts"

/** Leads to the next work chat, whose composer holds what was put there before. */
export function useOpenNextWorkChat(): () => void {
  const { push } = useAppNavigationActions()
  return () => {
    // What has not got through from another new chat is put aside.
    reportNewChatStarted()
    push(getProductChatRoute(PRODUCT_TYPES.WORK))
  }
}
