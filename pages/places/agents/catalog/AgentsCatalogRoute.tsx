import { SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { useCanUseAgents } from "../useCanUseAgents.ts"
import { AgentsCatalog, type AgentsCatalogProps } from "./AgentsCatalog.tsx"

/** The catalogue, for those who have one. */
export const AgentsCatalogRoute = (catalog: AgentsCatalogProps) =>
  useCanUseAgents() ? <AgentsCatalog {...catalog} /> : <SurfaceRouteNotFound />
