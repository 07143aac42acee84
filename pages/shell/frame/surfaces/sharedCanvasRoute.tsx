/*
 * Builds the route that opens a shared document by the share id in its path, with its page code
 * imported on demand.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

const loadPage = () => import("../../../places/shared-canvases/index.ts")

/** A document that a colleague has shared. */
export const createSharedCanvasRoute = (surfaceRoute: SurfaceRoute) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: "/shared/canvas/$shareId",
    // The loader gets the whole route argument, so it picks the share id out itself.
    loader: async (route) => (await loadPage()).loadSharedCanvasPage(route),
    component: lazyRouteComponent(loadPage, "SharedCanvaRoute"),
    pendingComponent: lazyRouteComponent(loadPage, "SharedCanvaLoading"),
    staticData: { useDocumentTitle: () => useTranslations("Chat.canvas.shared")("untitled") }
  })
