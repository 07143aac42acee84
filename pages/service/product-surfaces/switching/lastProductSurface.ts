import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { getLocalSyncedStore, useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { productSurfaces } from "../productSurfaces.ts"

const lastProductSurfaceStore = defineLocalSyncedStore<ProductSurface | null>({
  key: "last-product-surface",
  scopeKey: () => "app",
  defaultValue: null,
  isValue: (stored): stored is ProductSurface | null =>
    stored === null || productSurfaces.some((surface) => surface === stored)
})

/** The surface that the user last chose, also before a restart. */
export function useLastProductSurface(): ProductSurface | null {
  return useLocalSyncedStore(lastProductSurfaceStore).value
}

export function setLastProductSurface(surface: ProductSurface): void {
  const store = getLocalSyncedStore(lastProductSurfaceStore)
  // Every page that opens says it, and each write goes to the disk and to all windows.
  if (store.getItem() !== surface) store.setItem(surface)
}
