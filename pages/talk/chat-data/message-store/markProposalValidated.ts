/*
 * Marks one proposed change inside a stored message as validated, for skills and for plugins. Both
 * exported functions hand their chunk type to one helper, which builds the change and lets
 * updateStoreMessage apply it to the page's copy.
 */
import type { ChunkOf } from "#shared/records/chat/index.ts"
import type { ChatMessagesCache } from "../messages-cache/ChatMessagesCache.ts"
import { updateStoreMessage, type StoredMessageKey } from "./storeMessages.ts"

export interface ProposalTarget extends StoredMessageKey {
  readonly part: Pick<ChunkOf<"skill_change_proposal">, "chunkId" | "proposalId">
}

type MessageStore = Pick<ChatMessagesCache, "setData">

/** Shows a proposed change of a skill as saved. */
export const markSkillProposalValidated = (store: MessageStore, target: ProposalTarget): void =>
  markValidated(store, target, "skill_change_proposal")

export const markPluginProposalValidated = (store: MessageStore, target: ProposalTarget): void =>
  markValidated(store, target, "plugin_change_proposal")

function markValidated(
  store: MessageStore,
  { part: { chunkId, proposalId }, ...key }: ProposalTarget,
  type: "skill_change_proposal" | "plugin_change_proposal"
): void {
  // A chunk has to match in type, chunkId and proposalId; the others are passed on as the same
  // objects. A message without chunks gets null.
  updateStoreMessage(
    store,
    key
  )((message) => ({
    ...message,
    contentChunks:
      message.contentChunks?.map((chunk) =>
        chunk.type === type && chunk.chunkId === chunkId && chunk.proposalId === proposalId
          ? { ...chunk, state: "validated" }
          : chunk
      ) ?? null
  }))
}
