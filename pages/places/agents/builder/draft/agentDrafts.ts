import { MutationObserver } from "@tanstack/react-query"
import type { Agent } from "#shared/service/agent.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { Drafts } from "../../../../service/text-drafts/index.ts"
import { AgentDraft } from "./AgentDraft.ts"
import { setAgentSavedAt } from "./agentSavedTimes.ts"
import { showSavedAgent } from "./showSavedAgent.ts"
import type { UnsavedAgents } from "./unsavedAgents.ts"

/** By the agent's id. */
const drafts = new Drafts<AgentDraft>()

/** The agent is being edited. Gives the function that ends it. */
export const showAgentDraft = drafts.show

/** The same one each time, as long as it is shown or holds something. */
export function getAgentDraft(agent: Agent, unsaved: UnsavedAgents): AgentDraft {
  return drafts.open(agent.id, () => {
    const draft = new AgentDraft(agent, {
      // As a mutation: whoever changes the account waits for it.
      save: (update) =>
        new MutationObserver(queryClient, procedureUtils.agent.update.mutationOptions()).mutate(
          update
        ),
      isDocumentLibraryEnabled: () =>
        queryClient.getQueryData(procedureUtils.settings.get.queryKey())?.documentLibraryEnabled
          .value ?? true,
      onSaved(saved) {
        void showSavedAgent(saved)
        setAgentSavedAt(saved.id, saved.updatedAt)
      },
      keep(changes) {
        if (changes) unsaved.write(agent.id, changes)
        else unsaved.forget(agent.id)
      }
    })
    const restore = () => draft.restore(unsaved.read(agent.id) ?? null)
    if (unsaved.isLoaded()) restore()
    else void unsaved.whenLoaded().then(restore)
    return draft
  })
}

/** It was deleted: nothing of it is saved any more. */
export function discardAgentDraft(draft: AgentDraft): void {
  draft.discard()
  drafts.forget(draft)
}
