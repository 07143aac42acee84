import { useEffect } from "react"
import { useAgentAccountId } from "./useAgentAccountId.ts"

/** Once the app has nothing else to do: saves what its last run could not. */
export function useSendUnsavedAgents(): void {
  const accountId = useAgentAccountId()
  useEffect(() => {
    const idle = requestIdleCallback(() => void send(accountId).catch(() => {}))
    return () => cancelIdleCallback(idle)
  }, [accountId])
}

async function send(accountId: string): Promise<void> {
  const { unsavedAgentsStore } = await import("./unsavedAgentsStore.ts")
  const agentIds = await unsavedAgentsStore.listAgents(accountId)
  if (agentIds.length === 0) return
  const { sendUnsavedAgent } = await import("./sendUnsavedAgent.ts")
  await Promise.all(agentIds.map((agentId) => sendUnsavedAgent(accountId, agentId)))
}
