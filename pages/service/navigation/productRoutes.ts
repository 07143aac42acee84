import type { ProductType } from "#shared/records/chat/index.ts"

/** A chat's page, or where a new chat of the product begins. */
export const getProductChatRoute = (productType: ProductType, chatId?: string): string =>
  chatId === undefined ? `/${productType}` : `/${productType}/${encodeURIComponent(chatId)}`

/** Where a new chat begins with what the query names. */
export const getProductChatRouteWithSearchParams = (
  productType: ProductType,
  searchParams: URLSearchParams | Record<string, string>
): string => `${getProductChatRoute(productType)}?${new URLSearchParams(searchParams).toString()}`

export const getProductProjectRoute = (productType: ProductType, projectId: string): string =>
  `/${productType}/projects/${encodeURIComponent(projectId)}`
