/*
 * Builds the route of a single connector under the given surface, taking data and component
 * through loadConnectorDetailPage.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ConnectorLoading, loadConnectorDetailPage } from "../../../places/connectors/index.ts"
import { SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** The page of one connector, which all surfaces share. */
export const createConnectorRoute = (surfaceRoute: SurfaceRoute) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: "/connections/$connectorName",
    // The name from the path is what the connector is loaded by, after the module has arrived. If
    // the loader reports it as not found, SurfaceRouteNotFound stands in the page's place.
    loader: async ({ context, params }) =>
      (await loadConnectorDetailPage()).loadConnectorDetail(context, params.connectorName),
    component: lazyRouteComponent(loadConnectorDetailPage, "ConnectorDetailRoute"),
    pendingComponent: ConnectorLoading,
    notFoundComponent: SurfaceRouteNotFound,
    staticData: { useDocumentTitle: () => useTranslations("Shared.connectors.detail")("back") }
  })
