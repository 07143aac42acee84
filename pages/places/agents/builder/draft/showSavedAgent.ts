import type { Agent } from "#shared/service/agent.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { agentRead } from "../../reads.ts"

/** Tells the page's copies of an agent what was saved. */
export async function showSavedAgent(agent: Agent): Promise<void> {
  const { queryKey } = agentRead(procedureUtils, agent.id)
  // An answer that is on its way may be older. What else it would have told is asked for again.
  const isAsked = queryClient.isFetching({ queryKey, exact: true }) > 0
  if (isAsked) await queryClient.cancelQueries({ queryKey, exact: true })
  queryClient.setQueryData(
    queryKey,
    (known) =>
      known && {
        ...known,
        ...agent,
        ...(known.memberAccess && { memberAccess: known.memberAccess })
      }
  )
  if (isAsked) void queryClient.invalidateQueries({ queryKey, exact: true })
  showInLists(agent)
}

function showInLists(agent: Agent): void {
  const queryKey = procedureUtils.agent.list.queryKey()
  const lists = queryClient.getQueriesData<Agent[]>({ queryKey })
  if (!lists.some(([, list]) => list?.some(({ id }) => id === agent.id))) {
    void queryClient.invalidateQueries({ queryKey })
    return
  }
  queryClient.setQueriesData<Agent[]>({ queryKey }, (list) =>
    list?.map((known) => (known.id === agent.id ? { ...known, ...agent } : known))
  )
}
