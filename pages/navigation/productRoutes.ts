import type { ProductType } from "#shared/chat/index.ts"

/** A chat's page, or where a new chat of the product begins. */
export const getProductChatRoute = (productType: ProductType, chatId?: string): string =>
  chatId === undefined ? `/${productType}` : `/${productType}/${encodeURIComponent(chatId)}`

export const getProductProjectRoute = (productType: ProductType, projectId: string): string =>
  `/${productType}/projects/${encodeURIComponent(projectId)}`
