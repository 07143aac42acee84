import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { isReadRefused } from "../../../../service/routes/index.ts"
import { agentRead } from "../../reads.ts"
import { getAgentDraft, showAgentDraft } from "./agentDrafts.ts"
import type { UnsavedAgents } from "./unsavedAgents.ts"

/** Saves what was changed before the app ended and has not reached the service. */
export async function sendUnsavedAgent(unsaved: UnsavedAgents, agentId: string): Promise<void> {
  try {
    const agent = await queryClient.fetchQuery(agentRead(procedureUtils, agentId))
    // As if somebody had opened the agent and left it.
    showAgentDraft(getAgentDraft(agent, unsaved))()
  } catch (error) {
    // There is no such agent any more, or not for this account.
    if (isReadRefused(error)) unsaved.forget(agentId)
  }
}
