import { z } from "zod"
import { knownText } from "../chat/otherText.ts"

/** Something that a bot tells its user while they look elsewhere. */
export const BotNoteSchema = z.object({
  noteId: z.string(),
  kind: knownText<"question" | "approval" | "notice">(),
  text: z.string().nullish(),
  /** Milliseconds since the epoch. */
  at: z.number(),
  inboxItemId: z.string().nullish(),
  threadId: z.string().nullish(),
  document: z.string().nullish()
})
export type BotNote = z.infer<typeof BotNoteSchema>
