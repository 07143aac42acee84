/*
 * Builds the overview of connectors and the store page under the given surface. Both take loader
 * and component through loadConnectionsPages and show the same loading screen.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ConnectionsLoading, loadConnectionsPages } from "../../../places/connectors/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** The user's connectors, and the store where there are more. */
export const createConnectionsRoutes = (surfaceRoute: SurfaceRoute) => [
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: "/connections",
    // The module is awaited first, because loadConnections is one of its exports.
    loader: async ({ context }) => (await loadConnectionsPages()).loadConnections(context),
    component: lazyRouteComponent(loadConnectionsPages, "ConnectionsOverviewV2"),
    pendingComponent: ConnectionsLoading,
    staticData: { useDocumentTitle: () => useTranslations("Connections.overview")("title") }
  }),
  createRoute({
    getParentRoute: () => surfaceRoute,
    // No connector has a name with a hyphen, so this is none's page.
    path: "/connections/connector-store",
    // The store loads the same data as the overview. Its address has the shape of a connector's
    // page, but the router prefers the fixed segment to $connectorName.
    loader: async ({ context }) => (await loadConnectionsPages()).loadConnections(context),
    component: lazyRouteComponent(loadConnectionsPages, "ConnectionsMarketplaceRoute"),
    pendingComponent: ConnectionsLoading,
    staticData: { useDocumentTitle: () => useTranslations("Connections.marketplace")("title") }
  })
]
