/*
 * Decides what stands at the route of the catalogue. Access is checked first, and the list is
 * asked for in a component of its own, so those without access never start the query. The loaded
 * agents go to AgentsCatalog, whose choice comes back as a navigation by agent name.
 */
import { LoadFailure } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { SurfacePending, SurfaceRouteNotFound } from "../../../service/routes/index.ts"
import { useCanUseAgents } from "../useCanUseAgents.ts"
import { AgentsCatalog } from "./AgentsCatalog.tsx"
import type { CatalogAgent } from "./CatalogAgent.ts"

/** The catalogue, for those who have one. It leads to where a session of the chosen agent begins. */
export const AgentsCatalogRoute = () =>
  useCanUseAgents() ? <LoadedCatalog /> : <SurfaceRouteNotFound />

function LoadedCatalog() {
  const t = useTranslations("Agents")
  const { push } = useAppNavigationActions()
  const { data, isError, refetch } = useCodeQuery<
    readonly unknown[],
    { readonly agents: readonly CatalogAgent[] }
  >(({ sessionConfig }) => sessionConfig.listAgents.queryOptions())
  // Data is looked at before the error, so a list that is already there stays when a later refetch
  // fails.
  if (!data) {
    if (!isError) return <SurfacePending />
    return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
  }
  return (
    <AgentsCatalog
      agents={data.agents}
      onSelect={({ agent_name: agentName }) => push(codeRoutes.agentHome({ agentName }))}
    />
  )
}
