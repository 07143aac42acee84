import { z } from "zod"

export const dictationEntrySchema = z.object({
  /** Of the session, and of the clip's file. */
  id: z.uuid(),
  /** In milliseconds since 1970. */
  createdAtMs: z.number(),
  /** Of the clip. Null while somebody speaks, and when nobody could note the end. */
  durationMs: z.number().nullable(),
  /** Null as long as the sound is all there is. */
  text: z.string().nullable()
})

/** Something that somebody has dictated. */
export type DictationEntry = z.infer<typeof dictationEntrySchema>
