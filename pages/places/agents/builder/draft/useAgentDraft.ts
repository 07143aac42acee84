import { useEffect, useState, useSyncExternalStore } from "react"
import type { Agent } from "#shared/service/agent.ts"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { agentRead } from "../../reads.ts"
import type { AgentDraft, AgentDraftState } from "./AgentDraft.ts"
import { getAgentDraft, showAgentDraft } from "./agentDrafts.ts"
import { useAgentOfflineReconciliationStorage } from "./agentSavedTimes.ts"
import { unsavedAgents } from "./unsavedAgents.ts"

/** The agent as its form shows it. What the service tells of it later joins what was typed. */
export function useAgentDraft(agent: Agent): {
  readonly draft: AgentDraft
  readonly state: AgentDraftState
} {
  const unsaved = unsavedAgents(useAuthenticatedSession().session)
  const [draft] = useState(() => getAgentDraft(agent, unsaved))
  const state = useSyncExternalStore(draft.subscribe, draft.getState)
  useEffect(() => showAgentDraft(draft), [draft])
  useEffect(() => draft.takeIn(agent), [draft, agent])

  const [savedAt] = useAgentOfflineReconciliationStorage(agent.id)
  const savedTime = savedAt?.getTime() ?? 0
  const isOld = agent.updatedAt.getTime() < savedTime
  useEffect(() => {
    if (!isOld) return
    const { queryKey } = agentRead(procedureUtils, agent.id)
    const known = queryClient.getQueryData(queryKey)
    // What was saved just now is in the page's copy before it is drawn.
    if (known && known.updatedAt.getTime() >= savedTime) return
    void queryClient.invalidateQueries({ queryKey })
  }, [isOld, savedTime, agent.id])
  return { draft, state }
}
