import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { withQuery } from "./productRouteSearchParams.ts"
import { getProductSurfaceRoute, isSharedRoute } from "./surfacePaths.ts"

export interface SurfaceSwitch {
  readonly pathname: string
  readonly search: string
  readonly targetSurface: ProductSurface
  /** The last address on the target surface, when one is known. */
  readonly lastRoute?: string | undefined
}

/** Where a switch of surface leads. A page that chat and work share stays. */
export function getProductSurfaceSwitchRoute({
  pathname,
  search,
  targetSurface,
  lastRoute
}: SurfaceSwitch): string {
  const staysOpen =
    (targetSurface === "chat" || targetSurface === "work") && isSharedRoute(pathname)
  return staysOpen
    ? withQuery(pathname, search)
    : (lastRoute ?? getProductSurfaceRoute(targetSurface))
}
