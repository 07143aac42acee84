import { SivoSkeleton, useSivoAppShellLayout } from "../../../base/design-system/index.ts"
import { ProductSurfaceSwitcher } from "./ProductSurfaceSwitcher.tsx"
import type { SurfaceTabs } from "./surfaceTabs.ts"

/** The row that switches between the surfaces, where the sidebar has room for it. */
export function OskaSidebarTabs(tabs: SurfaceTabs) {
  return useHasRoomForTabs() && <ProductSurfaceSwitcher {...tabs} />
}

/** Stands in the row's place until it is known which surfaces there are. */
export function OskaSidebarTabsSkeleton() {
  return (
    useHasRoomForTabs() && (
      <SivoSkeleton
        data-testid="product-surface-tabs-skeleton"
        className="mb-1 h-7.5 w-full rounded-control"
      />
    )
  )
}

/** A sidebar that is closed to its icons has none. */
function useHasRoomForTabs(): boolean {
  const { isCollapsed, collapsible } = useSivoAppShellLayout()
  return !(isCollapsed && collapsible === "icon")
}
