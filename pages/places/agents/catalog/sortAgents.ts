import { isCodeAgent, type CatalogAgent } from "./CatalogAgent.ts"

/** Those that write programs first, then those that are active, each by name. */
export function sortAgents<Agent extends Pick<CatalogAgent, "agent_name" | "is_active">>(
  agents: readonly Agent[]
): Agent[] {
  return agents.toSorted(
    (a, b) =>
      Number(isCodeAgent(b.agent_name)) - Number(isCodeAgent(a.agent_name)) ||
      Number(b.is_active) - Number(a.is_active) ||
      a.agent_name.localeCompare(b.agent_name)
  )
}
