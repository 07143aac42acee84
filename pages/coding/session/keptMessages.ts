import { z } from "zod"
import { MessageContextSchema, UserContentInputSchema } from "#shared/service/code/content.ts"
import { kept, type Entries } from "../../service/kept/index.ts"

/** A message as the service gets it. */
const MessageRequestSchema = z.object({
  idempotencyKey: z.string(),
  content: z.array(UserContentInputSchema),
  messageContext: MessageContextSchema.optional()
})
export type MessageRequest = z.infer<typeof MessageRequestSchema>

const KeptMessageSchema = z.object({
  request: MessageRequestSchema,
  /** Of a message that may still wait in the service's queue, which it has to leave. */
  queueItemId: z.string().optional(),
  /** The service did not take it. It waits for its author. */
  isRefused: z.boolean(),
  /** When it was sent, as ISO text. It keeps its place by that. */
  createdAt: z.string().optional()
})
type KeptMessage = z.infer<typeof KeptMessageSchema>

/** What the service may not have, by session and message. */
export const keptMessages = kept("unsent in coding", KeptMessageSchema, { limit: null })

export type MessageStore = Entries<KeptMessage>

export const keepMessage = (store: MessageStore, sessionId: string, message: KeptMessage): void =>
  store.write(`${sessionId} ${message.request.idempotencyKey}`, message)

export const forgetMessage = (store: MessageStore, sessionId: string, key: string): void =>
  store.forget(`${sessionId} ${key}`)

/** What an earlier page has sent, and the service may not have. The oldest first. */
export async function findKeptMessages(
  store: MessageStore,
  sessionId: string
): Promise<readonly KeptMessage[]> {
  await store.whenLoaded()
  return store.find(`${sessionId} `).map(([, message]) => message)
}
