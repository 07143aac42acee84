import { useMemo } from "react"
import {
  getLastPlaceQuery,
  matchSurfaceRoute,
  type ProductSurface
} from "#shared/desktop/navigation/index.ts"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLocalSyncedStore, useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { productSurfaces } from "../productSurfaces.ts"
import { withQuery } from "./productRouteSearchParams.ts"
import { getRouteRestrictedProductSurface, isSharedRoute } from "./surfacePaths.ts"

/** Whose places they are. */
export interface SurfaceRoutesScope {
  readonly organizationId: string
  readonly workspaceId: string
  readonly userId: string
}

export type LastProductSurfaceRoutes = Readonly<Partial<Record<ProductSurface, string>>>

const lastProductSurfaceRoutesStore = defineLocalSyncedStore<
  Readonly<Record<string, unknown>>,
  readonly [SurfaceRoutesScope]
>({
  key: "last-product-surface-routes",
  scopeKey: ({ organizationId, workspaceId, userId }) =>
    [organizationId, workspaceId, userId].join("/"),
  defaultValue: {},
  isValue: isRecord
})

/** The last path, with its query, that the user saw on each surface. */
export function useLastProductSurfaceRoutes(scope: SurfaceRoutesScope): LastProductSurfaceRoutes {
  const { value } = useLocalSyncedStore(lastProductSurfaceRoutesStore, scope)
  return useMemo(() => readRoutes(value), [value])
}

/** Keeps where the user is now on the surface, if it is a page that the surface can show again. */
export function rememberProductSurfaceRoute(
  scope: SurfaceRoutesScope,
  surface: ProductSurface,
  { pathname, queryString }: { readonly pathname: string; readonly queryString: string }
): void {
  const owner = getRouteRestrictedProductSurface(pathname)
  const isElsewhere = isSharedRoute(pathname) || (owner && owner !== surface)
  if (!matchSurfaceRoute(pathname) || isElsewhere) return
  const store = getLocalSyncedStore(lastProductSurfaceRoutesStore, scope)
  const { [surface]: remembered, ...others } = readRoutes(store.getSnapshot().value)
  const query = getLastPlaceQuery(pathname, queryString)
  const route = query === null ? undefined : withQuery(pathname, query)
  if (route) {
    if (route !== remembered) store.setItem({ ...others, [surface]: route })
    // Whoever follows a link out of a page that is elsewhere does not want to come back to that page.
  } else if (remembered?.split("?")[0] === pathname) store.setItem(others)
}

function readRoutes(stored: Readonly<Record<string, unknown>>): LastProductSurfaceRoutes {
  return Object.fromEntries(
    productSurfaces.flatMap((surface) => {
      const route = readRoute(stored[surface])
      return route === null ? [] : [[surface, route]]
    })
  )
}

/** Older versions stored links that lead to another organization, and pages of no one surface. */
function readRoute(stored: unknown): string | null {
  const isPath = typeof stored === "string" && stored.startsWith("/")
  const url = isPath ? URL.parse(stored, location.origin) : null
  if (url && isSharedRoute(url.pathname)) return null
  const query = url && getLastPlaceQuery(url.pathname, url.search)
  return url && query !== null ? withQuery(url.pathname, query) : null
}
