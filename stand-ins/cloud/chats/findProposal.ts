import { TRPCError } from "@trpc/server"
import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import type { ProposalRequest } from "#shared/service/proposals.ts"
import { findOne } from "../base/findOne.ts"
import type { Chats } from "./Chats.ts"

/** What an answer proposes to save, and how to note there that it was saved. */
export function findProposal<Type extends "skill_change_proposal" | "plugin_change_proposal">(
  chats: Chats,
  { chatId, messageId, messageVersion, chunkId, proposalId }: ProposalRequest,
  type: Type
): { readonly proposal: ChunkOf<Type>; readonly markSaved: () => void } {
  const conversation = chats.open(chatId)
  const key = { id: messageId, version: messageVersion }
  // What an answer says by now is told by the clock, and nothing else may change it.
  if (conversation.running?.key.id === messageId) throw new TRPCError({ code: "CONFLICT" })
  const chunks = conversation.message(key).contentChunks ?? []
  const isMeant = (chunk: ContentChunk): boolean =>
    chunk.type === type && chunk["chunkId"] === chunkId && chunk["proposalId"] === proposalId
  const proposal = findOne(chunks, isMeant) as ChunkOf<Type>
  const saved = { ...proposal, state: "validated" }
  return {
    proposal,
    markSaved: () =>
      conversation.change(key, {
        contentChunks: chunks.map((chunk) => (chunk === proposal ? saved : chunk))
      })
  }
}
