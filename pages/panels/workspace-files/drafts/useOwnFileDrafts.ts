import { use } from "react"
import { z } from "zod"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { kept, type Entries } from "../../../service/kept/index.ts"
import type { FileDraft } from "./FileDraft.ts"
import { FileDrafts } from "./FileDrafts.ts"

const draftSchema: z.ZodType<FileDraft> = z.object({
  text: z.string(),
  baseDigest: z.string(),
  failed: z.literal(true).exactOptional(),
  conflictDigest: z.string().nullable().exactOptional(),
  paused: z.literal(true).exactOptional()
})

/** Folders of this machine are the same in all workspaces. */
const keptDrafts = kept("files", draftSchema, { limit: null, of: "organization" })

const opened = new WeakMap<Entries<FileDraft>, FileDrafts>()

/** The drafts of who is signed in. The view waits for those of the last time. */
export function useOwnFileDrafts(): FileDrafts {
  const entries = keptDrafts(useAuthenticatedSession().session)
  const drafts = opened.get(entries) ?? new FileDrafts(entries)
  opened.set(entries, drafts)
  use(drafts.loaded)
  return drafts
}
