import { z } from "zod"

/**
 * What the service tells a bot along with a message of its thread: what has woken it, or what its user has
 * quoted and attached. Kinds come with the service, so pages read the fields one by one.
 */
const BotEventSchema = z.object({
  kind: z.string(),
  data: z.record(z.string(), z.unknown())
})
export type BotEvent = z.infer<typeof BotEventSchema>

/** By the idempotency key of the message that they came with. */
export const BotEventsSchema = z.record(z.string(), z.array(BotEventSchema))
export type BotEvents = z.infer<typeof BotEventsSchema>
