import { z } from "zod"
import { UserNoteSchema, type UserNote } from "#shared/records/bots/userMessages.ts"
import { kept } from "../../../service/kept/index.ts"
import { KEPT_REASONS, PASSING_CAUSES, type OutboxMessage } from "./OutboxMessage.ts"

const cause = z.enum(PASSING_CAUSES).nullable()

const statusSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("sending"), attempts: z.number(), cause }),
  // One in delivery may still come back, so it is asked about again.
  z
    .object({ kind: z.literal("accepted"), delivery: z.literal("delivering") })
    .transform(() => ({ kind: "sending" as const, attempts: 1, cause: null })),
  z.object({ kind: z.literal("refused"), sentence: z.string() }),
  z.object({
    kind: z.literal("files_refused"),
    refusal: z.object({ code: z.string(), fileName: z.string().nullable().catch(null) })
  }),
  z.object({ kind: z.literal("not_sent"), reason: z.enum(KEPT_REASONS) })
])

/** What can't be read of the notes costs no words. */
const notes = z
  .array(z.unknown())
  .transform((stored): readonly UserNote[] =>
    stored.flatMap((note) => UserNoteSchema.safeParse(note).data ?? [])
  )

const messageSchema = z.object({
  key: z.string().min(1),
  text: z.string(),
  content: z.array(
    z.object({
      name: z.string(),
      mimeType: z.string(),
      size: z.number(),
      uri: z.string().nullable(),
      data: z.instanceof(Blob).nullable()
    })
  ),
  notes,
  sentAt: z.number(),
  firstTriedAt: z.number(),
  seq: z.number(),
  shownBefore: z.number(),
  status: statusSchema
})

/** Each message for itself, below the name of its thread: two windows never write over each other's. */
export const botMessages = kept<OutboxMessage>("bot messages", messageSchema, { limit: null })

/** Begins the names of a thread's messages. */
export const keptThreadName = (botId: string, threadId: string | null): string =>
  `${JSON.stringify([botId, threadId])} `

/** Null for what isn't a message's name. */
export function readKeptThreadName(
  name: string
): { readonly botId: string; readonly threadId: string | null } | null {
  try {
    const [botId, threadId] = JSON.parse(name.slice(0, name.lastIndexOf("]") + 1)) as unknown[]
    const isThread = typeof threadId === "string" || threadId === null
    return typeof botId === "string" && isThread ? { botId, threadId } : null
  } catch {
    return null
  }
}
