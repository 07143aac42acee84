/*
 * Picks the product surface for the palette's search from the current path, the account's access
 * and the surface used last. It keeps no state of its own.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { useAccess } from "../../service/account/index.ts"
import { useAppNavigationSelector } from "../../service/navigation/index.ts"
import {
  getActiveProductSurface,
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useIsChatWorkMigrated,
  useLastProductSurface
} from "../../service/product-surfaces/index.ts"

/** The surface that the palette searches on. `productType` counts until somebody has chosen one. */
export function useCmdkActiveSurface(productType: ProductType): ProductSurface {
  const pathname = useAppNavigationSelector(({ pathname }) => pathname)
  // Both hooks run as arguments here, on each render and in this order.
  const inputs = readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  // Only null or undefined falls through to `productType`.
  const previousSurface = useLastProductSurface() ?? productType
  return getActiveProductSurface({
    ...getUnifiedProductSurfaceFlags(inputs),
    pathname,
    previousSurface
  })
}
