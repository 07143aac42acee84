import { z } from "zod"
import { MessageContextSchema, UserContentInputSchema } from "#shared/service/code/content.ts"
import type { DraftStore } from "../../service/kept/index.ts"

/** A message as the service gets it. */
const MessageRequestSchema = z.object({
  idempotencyKey: z.string(),
  content: z.array(UserContentInputSchema),
  messageContext: MessageContextSchema.optional()
})
export type MessageRequest = z.infer<typeof MessageRequestSchema>

const KeptMessageSchema = z.object({
  request: MessageRequestSchema,
  /** The service did not take it. It waits for its author. */
  isRefused: z.boolean(),
  /** When it was sent, as ISO text. It keeps its place by that. */
  createdAt: z.string().optional()
})
type KeptMessage = z.infer<typeof KeptMessageSchema>

/** Beside the drafts, since a message leaves the one and comes to the other at the same moment. */
export type MessageStore = Pick<DraftStore, "find" | "set" | "whenLoaded">

const beginningOf = (sessionId: string): string => `code unsent ${sessionId} `

export const keepMessage = (store: MessageStore, sessionId: string, kept: KeptMessage): void =>
  void store.set(beginningOf(sessionId) + kept.request.idempotencyKey, {
    serializedMessage: JSON.stringify(kept),
    serializedFiles: "[]",
    updatedAt: Date.now()
  })

export const forgetMessage = (store: MessageStore, sessionId: string, key: string): void =>
  void store.set(beginningOf(sessionId) + key, null)

/** What an earlier page has sent, and the service may not have. The oldest first. */
export async function findKeptMessages(
  store: MessageStore,
  sessionId: string
): Promise<readonly KeptMessage[]> {
  await store.whenLoaded()
  return store.find(beginningOf(sessionId)).flatMap(([, { serializedMessage }]) => {
    try {
      return KeptMessageSchema.parse(JSON.parse(serializedMessage))
    } catch {
      // Another version of the app has written it.
      return []
    }
  })
}
