import { z } from "zod"

/** A change that an answer proposes, by its place in the chat. */
export const proposalRequestSchema = z.object({
  chatId: z.string(),
  messageId: z.string(),
  messageVersion: z.int(),
  chunkId: z.string(),
  proposalId: z.string()
})

export type ProposalRequest = z.infer<typeof proposalRequestSchema>
