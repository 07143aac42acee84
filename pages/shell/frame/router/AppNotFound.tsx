import { matchSurfaceRoute, type ProductSurface } from "#shared/desktop/navigation/index.ts"
import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { SurfaceLayout, SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { appSurfaces } from "../surfaces/appSurfaces.ts"

/** For an address without a page: it still looks like the surface that the address belongs to. */
export function AppNotFound() {
  const surface = useBundledSurface()
  const Layout = surface ? appSurfaces[surface].Layout : SurfaceLayout
  return (
    <Layout>
      <SurfaceRouteNotFound />
    </Layout>
  )
}

const useBundledSurface = (): ProductSurface | null =>
  useAppNavigationSelector(({ pathname }) => matchSurfaceRoute(pathname)?.surface ?? null)
