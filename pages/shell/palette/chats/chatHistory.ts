import { useMemo } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { ChatHistoryQueryInput } from "../../../parts/chat-lists/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"

export interface ProductTabs {
  readonly chatTabEnabled: boolean
  readonly workTabEnabled: boolean
}

/** Who has one product only finds all chats there. */
export const getChatHistoryQueryInput = (
  productType: ProductType,
  { chatTabEnabled, workTabEnabled }: ProductTabs
): Pick<ChatHistoryQueryInput, "productType"> =>
  chatTabEnabled && workTabEnabled ? { productType } : {}

export function useChatHistoryQueryInput(
  productType: ProductType
): Pick<ChatHistoryQueryInput, "productType"> {
  const { value: chatTabEnabled } = useAppSetting("chatTabEnabled")
  const { value: workTabEnabled } = useAppSetting("workTabEnabled")
  return useMemo(
    () => getChatHistoryQueryInput(productType, { chatTabEnabled, workTabEnabled }),
    [productType, chatTabEnabled, workTabEnabled]
  )
}
