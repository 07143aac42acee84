import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import type { AppSettings } from "../../account/index.ts"

/** By product, whether it can be used. */
export type ProductTypeAvailability = Readonly<Record<ProductType, boolean>>

/** For chats that are not merged into work. */
export const getProductTypeAvailability = ({
  settings
}: {
  readonly settings: AppSettings
}): ProductTypeAvailability => ({
  chat: settings.chatTabEnabled.value,
  work: settings.workAccessEnabled.value && settings.workTabEnabled.value
})

export interface ProductTypeChoice {
  readonly availability: ProductTypeAvailability
  readonly preferredProductType: ProductType
}

/** The preferred product, unless only the other one can be used. */
export function getAvailableProductType({
  availability,
  preferredProductType
}: ProductTypeChoice): ProductType {
  const other =
    preferredProductType === PRODUCT_TYPES.WORK ? PRODUCT_TYPES.CHAT : PRODUCT_TYPES.WORK
  return !availability[preferredProductType] && availability[other] ? other : preferredProductType
}
