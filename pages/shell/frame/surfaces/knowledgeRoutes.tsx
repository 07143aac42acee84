/*
 * Builds two routes over one page module, which is imported on demand: the bare path, and a splat
 * path whose `$` takes the whole rest of the URL, slashes included.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

const loadPage = () => import("../../../places/knowledge/index.ts")

/** What the assistant has written down, and each document of it. */
export const createKnowledgeRoutes = (surfaceRoute: SurfaceRoute) =>
  ["/knowledge", "/knowledge/$"].map((path) =>
    createRoute({
      getParentRoute: () => surfaceRoute,
      path,
      // The loader passes on the location instead of a parsed parameter, so one function can serve
      // both paths.
      loader: async ({ context, location }) =>
        (await loadPage()).loadKnowledgePage(context, location),
      component: lazyRouteComponent(loadPage, "KnowledgeRoute"),
      pendingComponent: lazyRouteComponent(loadPage, "KnowledgePending"),
      staticData: { useDocumentTitle: () => useTranslations("Knowledge")("title") }
    })
  )
