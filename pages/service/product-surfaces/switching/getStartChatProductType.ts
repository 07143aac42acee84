/*
 * Finds the active surface as if only chat and work existed, and translates it into a product
 * type.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import { getActiveProductSurface } from "./getActiveProductSurface.ts"

export interface StartChatInputs {
  readonly pathname: string
  readonly canUseChat: boolean
  readonly canUseWork: boolean
  readonly lastProductSurface: ProductSurface | null
}

/** The product in which a chat begins that the user starts here. */
export function getStartChatProductType({
  lastProductSurface,
  ...inputs
}: StartChatInputs): ProductType {
  // Code and bots are set after the spread, so flags that a caller passes along cannot turn them
  // on again. With neither product usable the answer is chat.
  const surface = getActiveProductSurface({
    ...inputs,
    canUseCode: false,
    canUseBots: false,
    previousSurface: lastProductSurface
  })
  return surface === "work" ? PRODUCT_TYPES.WORK : PRODUCT_TYPES.CHAT
}
