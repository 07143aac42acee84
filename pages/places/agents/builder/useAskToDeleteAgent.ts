/*
 * Puts a confirmation before the deletion of an agent. The service is called only from the confirm
 * button; once it has agreed, the draft is dropped, the route is replaced and the cached queries
 * are put right, in that order. A refusal leaves draft, route and cache as they were, so the user
 * can try again.
 */
import type { Agent } from "#shared/service/agent.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"
import { AGENTS_PATH } from "../agentPaths.ts"
import { agentRead } from "../reads.ts"
import type { AgentDraft } from "./draft/AgentDraft.ts"
import { discardAgentDraft } from "./draft/agentDrafts.ts"

/** Asks, deletes the agent then, and leads to the others. */
export function useAskToDeleteAgent(draft: AgentDraft): () => void {
  const t = useTranslations("agent_page")
  const { confirm } = useSivoConfirmDialog()
  const { replace } = useAppNavigationActions()
  const deleteAgent = async (): Promise<void> => {
    const agentId = draft.id
    try {
      await apiWithoutReact.agent.delete.mutate({ agentId })
    } catch {
      toast.error(t("delete_failed"))
      return
    }
    discardAgentDraft(draft)
    replace(AGENTS_PATH)
    forgetAgent(agentId)
  }
  return () => {
    // The empty name of an unnamed agent counts as missing too, so both texts get the word none
    // instead.
    const agentName = draft.getState().values.name || "none"
    confirm({
      title: t("delete_agent_dialog.title", { agentName }),
      description: t("delete_agent_dialog.description", { agentName }),
      confirm: { label: t("delete"), isDestructive: true, onClick: deleteAgent }
    })
  }
}

function forgetAgent(agentId: string): void {
  const listKey = procedureUtils.agent.list.queryKey()
  // Takes the agent out of every cached list at once, before the refetch below has an answer. A
  // list that was not loaded stays undefined.
  queryClient.setQueriesData<Agent[]>({ queryKey: listKey }, (list) =>
    list?.filter(({ id }) => id !== agentId)
  )
  void queryClient.invalidateQueries({ queryKey: listKey })
  // Its page may still be on the screen, and would ask for it again.
  void queryClient.invalidateQueries({
    queryKey: agentRead(procedureUtils, agentId).queryKey,
    refetchType: "none"
  })
}
