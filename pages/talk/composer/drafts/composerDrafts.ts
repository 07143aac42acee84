import { z } from "zod"
import { kept, type Entries } from "../../../service/kept/index.ts"

const storedDraftSchema = z.object({
  /** JSON of an `EditorContent`. */
  serializedMessage: z.string(),
  /** JSON of the files that went with it. */
  serializedFiles: z.string(),
  /** JSON of the remarks that went with it, if there were any. */
  serializedAnnotations: z.string().optional(),
  /** JSON of the comments on documents and answers that went with it, if there were any. */
  serializedReviewComments: z.string().optional()
})

/** What was typed in a composer and not sent, as texts that any later version can look at. */
export type StoredDraft = Readonly<z.infer<typeof storedDraftSchema>>

const MAX_PERSISTED_DRAFT_MESSAGES = 50

/** By the id of a chat, or another name of a composer's place. */
export const composerDrafts = kept("drafts", storedDraftSchema, {
  limit: MAX_PERSISTED_DRAFT_MESSAGES,
  // Coding has several: "code new …".
  kindOf: (name) => /^code \w+(?= )/.exec(name)?.[0] ?? ""
})

export type ComposerDrafts = Entries<StoredDraft>
