/*
 * Decides whether chats are looked for in one product or in all. The product is passed on only if
 * both tabs are enabled and the open page belongs to one of the two; otherwise the input is empty.
 */
import { useMemo } from "react"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { ChatHistoryQueryInput } from "../../../parts/chat-lists/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { getRouteRestrictedProductSurface } from "../../../service/product-surfaces/index.ts"

/**
 * With only one of the two enabled, the input is {} and has no "productType" at all. The chat
 * search then also reads just those cached lists that were asked for without a product.
 */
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

/** On pages of neither product, such as coding, somebody looks for a chat wherever it is. */
export function useChatHistoryQueryInput(
  productType: ProductType
): Pick<ChatHistoryQueryInput, "productType"> {
  const { value: chatTabEnabled } = useAppSetting("chatTabEnabled")
  const { value: workTabEnabled } = useAppSetting("workTabEnabled")
  const isOnOwnPage = useAppNavigationSelector(({ pathname }) => {
    const surface = getRouteRestrictedProductSurface(pathname)
    return surface === "chat" || surface === "work"
  })
  // Gives the same object until one of these values changes, so it can serve as a dependency.
  return useMemo(
    () =>
      isOnOwnPage ? getChatHistoryQueryInput(productType, { chatTabEnabled, workTabEnabled }) : {},
    [isOnOwnPage, productType, chatTabEnabled, workTabEnabled]
  )
}
