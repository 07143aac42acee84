/*
 * Builds the route of a single agent under whichever surface asks for it. Loader and component
 * both come through loadAgentBuilder.
 */
import { createRoute, lazyRouteComponent } from "@tanstack/react-router"
import {
  AGENTS_PATH,
  loadAgentBuilder,
  useAgentDocumentTitle
} from "../../../places/agents/index.ts"
import { SurfacePending, SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** Where an agent is built and tried out. */
export const createAgentRoute = (surfaceRoute: SurfaceRoute) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `${AGENTS_PATH}/$agentId`,
    // Waits for the module first, since loadAgentPage is part of it, then loads the agent whose id
    // stands in the path.
    loader: async ({ context, params }) =>
      (await loadAgentBuilder()).loadAgentPage(context, params.agentId),
    component: lazyRouteComponent(loadAgentBuilder, "AgentBuilderRoute"),
    pendingComponent: SurfacePending,
    notFoundComponent: SurfaceRouteNotFound,
    staticData: { useDocumentTitle: useAgentDocumentTitle }
  })
