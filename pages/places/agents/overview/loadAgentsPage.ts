/*
 * Starts the reads of the agents page side by side. The required ones reject when they fail,
 * whereas prefetchQuery keeps the failure of the integrations to itself.
 */
import { loadRouteReads, type AppRouteContext } from "../../../service/routes/index.ts"
import { agentsRead, agentTemplatesRead } from "../reads.ts"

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
