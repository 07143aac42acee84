import { MutationObserver } from "@tanstack/react-query"
import type { Agent } from "#shared/service/agent.ts"
import { captureException } from "../../../../base/telemetry/index.ts"
import { watchForSaving } from "../../../../base/wake/index.ts"
import { keepForAccount } from "../../../../service/account-change/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { AgentDraft } from "./AgentDraft.ts"
import { setAgentSavedAt } from "./agentSavedTimes.ts"
import { showSavedAgent } from "./showSavedAgent.ts"
import { readUnsavedAgent } from "./unsavedAgents.ts"
import { unsavedAgentsStore } from "./unsavedAgentsStore.ts"

/** Those that are shown, and those that the service does not have whole. */
const drafts = new Map<string, AgentDraft>()
const viewers = new Map<AgentDraft, number>()

keepForAccount({
  save: () => Promise.all(Array.from(drafts.values(), (draft) => draft.flush())),
  hold: (isHeld) => drafts.forEach((draft) => draft.hold(isHeld)),
  reset() {
    for (const draft of drafts.values()) {
      draft.hold(true)
      draft.discard()
    }
    drafts.clear()
  }
})

/** The same one each time, as long as it is shown or holds something. */
export function getAgentDraft(agent: Agent, accountId: string): AgentDraft {
  const known = drafts.get(agent.id)
  if (known) return known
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
    keep: (changes) =>
      void unsavedAgentsStore.write(accountId, agent.id, changes).catch(captureException)
  })
  drafts.set(agent.id, draft)
  readUnsavedAgent(accountId, agent.id).then(draft.restore, captureException)
  return draft
}

/** The agent is being edited. Gives the function that ends it: what is unsaved then goes out at once. */
export function showAgentDraft(draft: AgentDraft): () => void {
  viewers.set(draft, (viewers.get(draft) ?? 0) + 1)
  const stopWatching = watchForSaving(draft)
  return () => {
    stopWatching()
    viewers.set(draft, (viewers.get(draft) ?? 1) - 1)
    void forgetOnceSaved(draft)
  }
}

/** It was deleted: nothing of it is saved any more. */
export function discardAgentDraft(draft: AgentDraft): void {
  draft.discard()
  drafts.delete(draft.id)
}

async function forgetOnceSaved(draft: AgentDraft): Promise<void> {
  const isSaved = await draft.flush()
  if (!isSaved || viewers.get(draft) !== 0) return
  viewers.delete(draft)
  if (drafts.get(draft.id) === draft) drafts.delete(draft.id)
}
