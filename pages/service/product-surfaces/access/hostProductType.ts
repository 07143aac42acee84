import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import { useClientEnv } from "../../account/index.ts"

/** Whether this host has the chat product at all. */
export const useServesChat = (): boolean => useClientEnv("SERVES_CHAT")

/** The product under which a host opens a chat: without the chat product, work has them all. */
export const getHostProductType = (servesChat: boolean, productType: ProductType): ProductType =>
  servesChat ? productType : PRODUCT_TYPES.WORK

export const useHostProductType = (productType: ProductType): ProductType =>
  getHostProductType(useServesChat(), productType)
