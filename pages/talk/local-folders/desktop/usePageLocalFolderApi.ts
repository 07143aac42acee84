/*
 * Decides whether a page gets the desktop's folder functions: they must be offered, the desktop
 * must have them, and the route must belong to the "work" surface.
 */
import { useMemo } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { getRouteRestrictedProductSurface } from "../../../service/product-surfaces/index.ts"
import { getLocalFolderApi, type LocalFolderApi } from "./LocalFolderApi.ts"
import { withFailureReports } from "./withFailureReports.ts"

export interface PageLocalFolderApi {
  readonly api: LocalFolderApi | null
  /** The desktop shares folders, but not with this page: the main process would refuse it. */
  readonly isUnasked: boolean
}

export function usePageLocalFolderApi(isOffered: boolean): PageLocalFolderApi {
  const { desktopApi } = useDesktop()
  const isWorkPage = useAppNavigationSelector(
    ({ pathname }) => getRouteRestrictedProductSurface(pathname) === "work"
  )
  const api = isOffered ? getLocalFolderApi(desktopApi) : null
  // On another page the api is withheld, and `isUnasked` is true only if there was one to
  // withhold. In a plain browser it stays false.
  return isWorkPage ? { api, isUnasked: false } : { api: null, isUnasked: api !== null }
}

export function useReportingLocalFolderApi(isOffered: boolean): PageLocalFolderApi {
  const { api, isUnasked } = usePageLocalFolderApi(isOffered)
  // Wrapping makes a new object, so without the memo effects that depend on the api would run
  // after each render.
  return { api: useMemo(() => api && withFailureReports(api), [api]), isUnasked }
}
