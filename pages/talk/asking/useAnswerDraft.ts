import { useMemo } from "react"
import { z } from "zod"
import { useSession } from "../../service/account/index.ts"
import { keepInMemory, kept, useIsLoaded } from "../../service/kept/index.ts"
import { composerDrafts } from "../composer/index.ts"

/** Half-answered questions, as JSON: each kind has a form of its own. */
const answerDrafts = kept("answers", z.string(), { limit: 50 })

export interface AnswerDraft<Draft> {
  /** Whether what was answered before the app ended is there again. */
  readonly isLoaded: boolean
  readonly readDraft: () => Draft | null
  readonly saveDraft: (draft: Draft) => void
  readonly dropDraft: () => void
}

/** What somebody has answered of a question that still waits. */
export function useAnswerDraft<Draft>(
  /** Of the questions. */
  key: string,
  /** Keep the same one. */
  schema: z.ZodType<Draft>,
  isTemporary: boolean
): AnswerDraft<Draft> {
  const session = useSession()?.session
  const entries = session && !isTemporary ? answerDrafts(session) : null
  const drafts = useMemo(() => entries ?? keepInMemory<string>(), [entries])
  const hasAnswers = useIsLoaded(entries)
  // The composer gets its own draft first, or that would be added to the answer.
  const isLoaded = useIsLoaded(entries && session && composerDrafts(session)) && hasAnswers
  return useMemo(
    () => ({
      isLoaded,
      readDraft: () => parseDraft(schema, drafts.read(key)),
      saveDraft: (draft) => drafts.write(key, JSON.stringify(draft)),
      dropDraft: () => drafts.forget(key)
    }),
    [isLoaded, key, schema, drafts]
  )
}

/** Null for what an older version has written otherwise: the questions are simply asked again. */
const parseDraft = <Draft>(schema: z.ZodType<Draft>, text: string | undefined): Draft | null =>
  text === undefined ? null : (schema.safeParse(JSON.parse(text)).data ?? null)
