/*
 * Fills the query cache for the agent routes, with `loadRouteReads` told which reads are required
 * and which are deferred. `ensureQueryData` reuses cached data and rejects on failure;
 * `prefetchQuery` swallows its errors.
 */
import { enabledChatFeaturesRead } from "../chat/index.ts"
import { loadRouteReads, throwIfRouteReadRefused, type AppRouteContext } from "../routes/index.ts"
import { agentRead, agentsRead, agentTemplatesRead } from "./reads.ts"

export const loadAgentsPage = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({
    required: [
      queryClient.ensureQueryData(agentTemplatesRead(procedureUtils)),
      queryClient.ensureQueryData(agentsRead(procedureUtils))
    ],
    deferred: [
      queryClient.prefetchQuery(procedureUtils.integrations.connectorIntegrations.queryOptions())
    ]
  })

export async function loadAgentPage(
  { queryClient, procedureUtils }: AppRouteContext,
  agentId: string
): Promise<void> {
  const agent = agentRead(procedureUtils, agentId)
  await loadRouteReads({
    required: [
      queryClient.ensureQueryData(agent),
      queryClient.ensureQueryData(enabledChatFeaturesRead(procedureUtils))
    ]
  })
  // Comes after the reads, when the agent's query has an outcome to look at. Only the agent's key
  // is checked here.
  throwIfRouteReadRefused(queryClient, agent.queryKey)
}
