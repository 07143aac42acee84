/*
 * Runs the save request of one proposal and tells the caller whether it is saved, whether it is
 * being saved, and how to start it. The ref turns away a second call at once, while the state
 * serves what is drawn. The caller supplies the request and what follows success or failure.
 */
import { useRef, useState } from "react"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import type { ProposalRequest } from "#shared/service/proposals.ts"
import type { ProposalTarget } from "../../chat-data/index.ts"
import { useMessageContext } from "../../message-model/index.ts"

export interface ProposalSaving {
  readonly part: ChunkOf<"skill_change_proposal" | "plugin_change_proposal">
  readonly save: (request: ProposalRequest) => Promise<unknown>
  readonly onSaved: (target: ProposalTarget) => void
  readonly onFailed: (error: unknown) => void
}

/** Saves a proposal of the message around it, once. */
export function useProposalSaving({ part, save, onSaved, onFailed }: ProposalSaving) {
  const { chunkId, proposalId, state } = part
  const message = useMessageContext()
  // Names one proposal in one version of one message. Since the saved key is kept and not a mere
  // boolean, `isSaved` does not carry over when the hook is handed another proposal.
  const key = JSON.stringify([message?.id, message?.version, chunkId, proposalId])
  const [savedProposalKey, setSavedProposalKey] = useState<string | null>(null)
  const [isSaving, setSaving] = useState(false)
  /** The same, also before it is drawn. */
  const isBusy = useRef(false)

  const saveOnce = async (): Promise<void> => {
    if (!message || isBusy.current) return
    isBusy.current = true
    setSaving(true)
    const { chatId, id: messageId, version: messageVersion } = message
    const place = { chatId, messageId, messageVersion }
    try {
      await save({ ...place, chunkId, proposalId })
      setSavedProposalKey(key)
      onSaved({ ...place, part })
    } catch (error) {
      // No key has been stored if `save` rejects, so the proposal counts as unsaved and the next
      // call may try again.
      onFailed(error)
    } finally {
      isBusy.current = false
      setSaving(false)
    }
  }
  return {
    isSaved: state === "validated" || savedProposalKey === key,
    isSaving,
    onSave: () => void saveOnce()
  }
}
