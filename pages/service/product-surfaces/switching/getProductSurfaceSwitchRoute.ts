import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { withQuery } from "./productRouteSearchParams.ts"
import { getProductSurfaceRoute, isChatWorkSharedRoute, isCodeSharedRoute } from "./surfacePaths.ts"

export interface SurfaceSwitch {
  readonly pathname: string
  readonly search: string
  readonly targetSurface: ProductSurface
  /** The last address on the target surface, when one is known. */
  readonly lastRoute?: string | undefined
}

/** Where a switch of surface leads. A page that both surfaces show stays. */
export function getProductSurfaceSwitchRoute({
  pathname,
  search,
  targetSurface,
  lastRoute
}: SurfaceSwitch): string {
  const isShared =
    targetSurface === "code"
      ? isCodeSharedRoute(pathname)
      : targetSurface !== "bots" && isChatWorkSharedRoute(pathname)
  return isShared
    ? withQuery(pathname, search)
    : (lastRoute ?? getProductSurfaceRoute(targetSurface))
}
