import { useMemo } from "react"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { useAccess, useAuthenticatedSession } from "../../../service/account/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import {
  getActiveProductSurface,
  getProductSurfaceStatus,
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useIsChatWorkMigrated,
  useLastProductSurface,
  type SurfaceFlags,
  type SurfaceRoutesScope,
  type SurfaceStatus
} from "../../../service/product-surfaces/index.ts"

export interface ProductSurfaces {
  readonly activeSurface: ProductSurface
  readonly flags: SurfaceFlags
  readonly status: SurfaceStatus
}

/** Which surfaces the user has, and where in them the page is. Suspends until the account is known. */
export function useProductSurfaces(): ProductSurfaces {
  const inputs = readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  const flags = getUnifiedProductSurfaceFlags(inputs)
  // On its way home the page already looks like it, or the tabs would change twice.
  const pathname = useAppNavigationSelector(({ pathname }) =>
    pathname === "/" ? "/work" : pathname
  )
  const previousSurface = useLastProductSurface()
  return {
    activeSurface: getActiveProductSurface({ ...flags, pathname, previousSurface }),
    flags,
    status: getProductSurfaceStatus(inputs)
  }
}

/** Whose last places on the surfaces count. */
export function useSurfaceRoutesScope(): SurfaceRoutesScope {
  const { user, organization, workspace } = useAuthenticatedSession().session
  return useMemo(
    () => ({ organizationId: organization.id, workspaceId: workspace.id, userId: user.id }),
    [organization.id, workspace.id, user.id]
  )
}
