import { useMemo } from "react"
import { matchSurfaceRoute, type ProductSurface } from "#shared/desktop/navigation/index.ts"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLocalSyncedStore, useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { productSurfaces } from "../productSurfaces.ts"
import { withQuery } from "./productRouteSearchParams.ts"
import { getRouteRestrictedProductSurface } from "./surfacePaths.ts"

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
  if (!matchSurfaceRoute(pathname) || (owner && owner !== surface)) return
  const route = withQuery(pathname, queryString)
  const store = getLocalSyncedStore(lastProductSurfaceRoutesStore, scope)
  const routes = readRoutes(store.getSnapshot().value)
  if (routes[surface] !== route) store.setItem({ ...routes, [surface]: route })
}

function readRoutes(stored: Readonly<Record<string, unknown>>): LastProductSurfaceRoutes {
  return Object.fromEntries(
    productSurfaces
      .map((surface) => [surface, stored[surface]] as const)
      .filter(([, route]) => typeof route === "string" && route.startsWith("/"))
  )
}
