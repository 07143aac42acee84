import { z } from "zod"
import type { ChatMessage } from "#shared/records/chat/index.ts"

const commentSchema = z.object({
  instruction: z.string(),
  source: z.object({ type: z.literal("canvas"), canvaId: z.string() }),
  anchor: z.object({ selectedText: z.string().optional() })
})

/** What somebody wants changed at one place of a document. */
export interface CanvasComment {
  readonly canvasId: string
  /** Absent where a place on a slide or in a sheet is meant. */
  readonly selectedText?: string | undefined
  readonly instruction: string
}

export const readCanvasComments = ({
  reviewComments = []
}: Pick<ChatMessage, "reviewComments">): readonly CanvasComment[] =>
  reviewComments.flatMap((comment) => {
    const { data } = commentSchema.safeParse(comment)
    if (!data) return []
    const { instruction, source, anchor } = data
    return [{ canvasId: source.canvaId, selectedText: anchor.selectedText, instruction }]
  })
