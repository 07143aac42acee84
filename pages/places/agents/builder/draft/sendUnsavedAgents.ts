import type { Account } from "../../../../service/kept/index.ts"
import { unsavedAgents } from "./unsavedAgents.ts"

/** Saves what the last run of the app could not. Most people have nothing of the kind. */
export async function sendUnsavedAgents(account: Account): Promise<void> {
  const unsaved = unsavedAgents(account)
  await unsaved.whenLoaded()
  const agentIds = unsaved.find().map(([agentId]) => agentId)
  if (agentIds.length === 0) return
  const { sendUnsavedAgent } = await import("./sendUnsavedAgent.ts")
  await Promise.all(agentIds.map((agentId) => sendUnsavedAgent(unsaved, agentId)))
}
