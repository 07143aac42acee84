/*
 * Makes the route subtree of one surface. The parent route asks the gate in `beforeLoad`, and
 * pages below it load only if that does not throw. The layout belongs to the parent, so it stays
 * while its pages change.
 */
import { createRoute, notFound, Outlet, redirect } from "@tanstack/react-router"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import {
  isChatWorkMigrated,
  resolveSurfaceGate,
  type SurfaceGateResult
} from "../../../service/product-surfaces/index.ts"
import { SurfacePending, SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { startChatFeaturesRead } from "../../../talk/chat-data/index.ts"
import { appSurfaces } from "../surfaces/appSurfaces.ts"
import { rootRoute } from "./rootRoute.tsx"

export type SurfaceRoute = ReturnType<typeof createParentRoute>

/** All pages of a surface, behind its gate. */
export function createSurfaceRoute(surface: ProductSurface) {
  // The parent has to exist first, because the pages are created with it and then attached to it.
  const surfaceRoute = createParentRoute(surface)
  return surfaceRoute.addChildren([...appSurfaces[surface].createRoutes(surfaceRoute)])
}

function createParentRoute(surface: ProductSurface) {
  const { Layout } = appSurfaces[surface]
  // It has an id and no path, so it adds nothing to the address of its pages.
  return createRoute({
    getParentRoute: () => rootRoute,
    id: `${surface}-surface`,
    async beforeLoad({ context, location }) {
      const { access, queryClient, procedureUtils } = context
      // Not awaited, so that this read runs alongside the gate and does not delay it.
      startChatFeaturesRead(surface, context)
      const decision = await resolveSurfaceGate(surface, {
        access,
        isChatWorkMigrated: () => isChatWorkMigrated(queryClient, procedureUtils),
        location: { pathname: location.pathname, search: location.searchStr }
      })
      enforceGateDecision(decision)
    },
    component: () => (
      <Layout>
        <Outlet />
      </Layout>
    ),
    pendingComponent: SurfacePending,
    // It takes the place of the whole route.
    notFoundComponent: () => (
      <Layout>
        <SurfaceRouteNotFound />
      </Layout>
    )
  })
}

/**
 * Throwing is how `beforeLoad` stops a navigation. Any other decision returns quietly and lets the
 * page load. The redirect replaces the entry, so going back does not meet the refused address
 * again.
 */
function enforceGateDecision(decision: SurfaceGateResult): void {
  if (decision.type === "not-found") throw notFound()
  if (decision.type === "redirect") throw redirect({ href: decision.href, replace: true })
}
