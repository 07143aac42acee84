/*
 * Puts the agent and the enabled chat features into the query cache, asking for both at once and
 * only for what the cache lacks.
 */
import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../../service/routes/index.ts"
import { enabledChatFeaturesRead } from "../../../talk/chat-data/index.ts"
import { agentRead } from "../reads.ts"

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
  // Checks the agent's read alone, once the loading above has been awaited.
  throwIfRouteReadRefused(queryClient, agent.queryKey)
}
