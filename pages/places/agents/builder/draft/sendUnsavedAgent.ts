import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { isReadRefused } from "../../../../service/routes/index.ts"
import { agentRead } from "../../reads.ts"
import { getAgentDraft, showAgentDraft } from "./agentDrafts.ts"
import { readUnsavedAgent } from "./unsavedAgents.ts"
import { unsavedAgentsStore } from "./unsavedAgentsStore.ts"

/** Saves what was changed before the app ended and has not reached the service. */
export async function sendUnsavedAgent(accountId: string, agentId: string): Promise<void> {
  try {
    const agent = await queryClient.fetchQuery(agentRead(procedureUtils, agentId))
    const draft = getAgentDraft(agent, accountId)
    draft.restore(await readUnsavedAgent(accountId, agentId))
    // As if somebody had opened the agent and left it.
    showAgentDraft(draft)()
  } catch (error) {
    // There is no such agent any more, or not for this account.
    if (isReadRefused(error)) await unsavedAgentsStore.write(accountId, agentId, null)
  }
}
