import { useEffect, useLayoutEffect } from "react"
import { z } from "zod"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useAnswerDraft } from "../useAnswerDraft.ts"
import { getHeldAnswers, holdAnswers, useHeldAnswers, type HeldAnswers } from "./heldAnswers.ts"
import type { PendingToolConfirmationInteraction } from "./ToolConfirmation.ts"

const draftSchema: z.ZodType<Pick<HeldAnswers, "answers" | "reasons">> = z.object({
  answers: z.array(
    z.object({
      id: z.string(),
      toolCallId: z.string(),
      confirmation: z.enum(["allow", "deny"]),
      reason: z.string().exactOptional(),
      rememberScope: z.string().exactOptional()
    })
  ),
  reasons: z.record(z.string(), z.string())
})

interface HeldAnswersOnDisk extends Pick<PendingToolConfirmationInteraction, "submitAnswers"> {
  /** Whether what was answered before the app ended is there again. */
  readonly isLoaded: boolean
}

/** What the user has said to an interaction outlasts the page, until the service has taken it. */
export function useHeldAnswersOnDisk(
  { id, items, submitAnswers }: PendingToolConfirmationInteraction,
  isTemporary: boolean
): HeldAnswersOnDisk {
  const { isLoaded, readDraft, saveDraft, dropDraft } = useAnswerDraft(id, draftSchema, isTemporary)
  const held = useHeldAnswers(id)

  const restore = useSivoStableCallback(() => {
    const draft = held.answers.length === 0 ? readDraft() : null
    if (!draft) return
    // The page has ended before it heard of the service. Whoever has said all of it sends it again.
    const isComplete = draft.answers.length === items.length
    holdAnswers(id, { ...draft, status: isComplete ? "failed" : "asking" })
  })
  useLayoutEffect(() => {
    if (isLoaded) restore()
  }, [isLoaded, restore])

  const keep = useSivoStableCallback(({ answers, reasons }: HeldAnswers) => {
    if (answers.length > 0 || Object.keys(reasons).length > 0) saveDraft({ answers, reasons })
    // The user has taken all of it back.
    else if (readDraft()) dropDraft()
  })
  useEffect(() => {
    // What has just been restored is drawn next.
    if (isLoaded && held === getHeldAnswers(id)) keep(held)
  }, [held, id, isLoaded, keep])

  return {
    isLoaded,
    async submitAnswers(answers) {
      const isOver = await submitAnswers(answers)
      if (isOver) dropDraft()
      return isOver
    }
  }
}
