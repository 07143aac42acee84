/*
 * Builds the route of the agents' overview under the given surface, with data and component both
 * coming through loadAgentsOverview.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AGENTS_PATH, AgentsLoading, loadAgentsOverview } from "../../../places/agents/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** All agents that the user may talk to. */
export const createAgentsRoute = (surfaceRoute: SurfaceRoute) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: AGENTS_PATH,
    // The module has to arrive before its loadAgentsPage can run; AgentsLoading is what the route
    // shows while pending.
    loader: async ({ context }) => (await loadAgentsOverview()).loadAgentsPage(context),
    component: lazyRouteComponent(loadAgentsOverview, "AgentsPage"),
    pendingComponent: AgentsLoading,
    staticData: { useDocumentTitle: () => useTranslations("Agents")("title") }
  })
