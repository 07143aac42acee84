/*
 * Builds one memories route for the product it is given; loader, page and pending view come from a
 * single module that is imported on demand.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

const loadPage = () => import("../../../places/memories/index.ts")

/** What is remembered of the user. Each product leads to it, as not everybody has both. */
export const createMemoriesRoute = (surfaceRoute: SurfaceRoute, productType: ProductType) =>
  createRoute({
    // The product is part of the path, so `work` gives `/work/memories` and two products never
    // claim the same URL.
    getParentRoute: () => surfaceRoute,
    path: `/${productType}/memories`,
    loader: async ({ context }) => (await loadPage()).loadMemoriesPage(context),
    component: lazyRouteComponent(loadPage, "MemoriesPage"),
    pendingComponent: lazyRouteComponent(loadPage, "MemoriesLoading"),
    staticData: { useDocumentTitle: () => useTranslations("Memories")("title") }
  })
