import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** How a composer names an agent. Undefined once the user may no longer talk to it. */
export async function findAgent(id: string) {
  const agents = await queryClient.ensureQueryData(procedureUtils.agent.list.queryOptions())
  return agents.some((agent) => agent.id === id) ? ({ is: "wendle-agent", id } as const) : undefined
}
