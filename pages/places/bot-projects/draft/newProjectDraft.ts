import { useMemo } from "react"
import { z } from "zod"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { kept, useIsLoaded } from "../../../service/kept/index.ts"
import { toPiece, type Piece } from "../sentence/pieces.ts"

const pieces = z
  .array(z.unknown())
  .transform((stored): readonly Piece[] => stored.flatMap((piece) => toPiece(piece) ?? []))

const draftSchema = z.object({
  pieces,
  /** Of the last try. The same words again are the same project with the same first post. */
  tried: z.object({ projectId: z.string(), messageId: z.string(), text: z.string() }).nullable()
})
export type NewProjectDraft = Readonly<z.output<typeof draftSchema>>

const EMPTY_DRAFT: NewProjectDraft = { pieces: [], tried: null }

/** The project that somebody has begun to describe. */
const newProjectDrafts = kept<NewProjectDraft>("bot projects", draftSchema, { limit: 1, days: 30 })

/** It outlasts the page and the app, until the project is there. */
export function useNewProjectDraft(draftKey: string) {
  const { session } = useAuthenticatedSession()
  const drafts = useMemo(() => newProjectDrafts(session), [session])
  return {
    isLoaded: useIsLoaded(drafts),
    readDraft: (): NewProjectDraft => drafts.read(draftKey) ?? EMPTY_DRAFT,
    writeDraft: (draft: NewProjectDraft) => drafts.write(draftKey, draft),
    clearNewProjectDraft: () => drafts.forget(draftKey),
    settled: () => drafts.settled()
  }
}
