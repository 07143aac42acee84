import type { ProductType } from "#shared/records/chat/index.ts"
import type { AppSettings } from "../../../service/account/index.ts"
import {
  getAvailableProductType,
  getProductTypeAvailability
} from "../../../service/product-surfaces/index.ts"

export interface ProductRoute {
  /** Null while it is not known. */
  readonly chatWorkUnificationMigrated: boolean | null
  /** Of the chat or project that the address names. */
  readonly resourceProductType: ProductType
  readonly routeProductType: ProductType
  readonly settings: AppSettings
}

export type ProductRouteResolution =
  | { readonly type: "render" | "notFound" }
  | { readonly type: "redirect"; readonly productType: ProductType }

/** Under which product a chat or project is shown, whatever its address says. */
export function resolveProductRoute({
  chatWorkUnificationMigrated,
  resourceProductType,
  routeProductType,
  settings
}: ProductRoute): ProductRouteResolution {
  if (!settings.workAccessEnabled.value) return { type: "notFound" }
  if (chatWorkUnificationMigrated) return leadTo("work", routeProductType)
  const availability = getProductTypeAvailability({ settings })
  if (!availability[routeProductType]) {
    const productType = getAvailableProductType({
      availability,
      preferredProductType: resourceProductType
    })
    return leadTo(productType, routeProductType)
  }
  return availability[resourceProductType]
    ? leadTo(resourceProductType, routeProductType)
    : { type: "render" }
}

/** A redirect to where one already is would never end. */
const leadTo = (productType: ProductType, current: ProductType): ProductRouteResolution =>
  productType === current ? { type: "render" } : { type: "redirect", productType }
