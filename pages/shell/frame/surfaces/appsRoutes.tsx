/*
 * Builds two routes under the given surface, the list of web apps and the page of a single one.
 * Both wait for the same catalog before they show.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { appsCatalogRead, useAppPageTitle, useAppsTitle } from "../../../parts/web-apps/index.ts"
import { loadAppsPages } from "../../../places/web-apps/index.ts"
import {
  loadRouteReads,
  SurfacePending,
  type AppRouteContext
} from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/**
 * Shared by both routes. Because ensureQueryData returns what the query cache already holds, going
 * from the list to an app needn't fetch the catalog again while it is cached.
 */
const loadCatalog = ({ context }: { readonly context: AppRouteContext }): Promise<void> =>
  loadRouteReads({
    required: [context.queryClient.ensureQueryData(appsCatalogRead(context.procedureUtils))]
  })

/** The service's web apps, and each of them. */
export const createAppsRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: "/apps",
    loader: loadCatalog,
    component: lazyRouteComponent(loadAppsPages, "AppsRoute"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useAppsTitle }
  }),
  createRoute({
    // The loader doesn't use $entryId: it loads the whole catalog here too.
    getParentRoute: () => surfaceRoute,
    path: "/apps/$entryId",
    loader: loadCatalog,
    component: lazyRouteComponent(loadAppsPages, "AppPageRoute"),
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle: useAppPageTitle }
  })
]
