import { unsavedAgentsStore } from "./unsavedAgentsStore.ts"

/** Saves what the last run of the app could not. Most people have nothing of the kind. */
export async function sendUnsavedAgents(accountId: string): Promise<void> {
  const agentIds = await unsavedAgentsStore.listAgents(accountId)
  if (agentIds.length === 0) return
  const { sendUnsavedAgent } = await import("./sendUnsavedAgent.ts")
  await Promise.all(agentIds.map((agentId) => sendUnsavedAgent(accountId, agentId)))
}
