import { z } from "zod"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { WorkbookCell } from "./changeWorkbook.ts"

const commentSchema = z.object({
  instruction: z.string(),
  source: z.object({ type: z.literal("canvas"), canvaId: z.string() }),
  anchor: z.object({
    selectedText: z.string().optional(),
    ranges: z.array(z.object({ startRow: z.int(), startColumn: z.int() })).optional()
  })
})

/** What somebody wants changed at one place of a document. */
export interface CanvasComment {
  readonly canvasId: string
  /** Absent where a place on a slide or in a sheet is meant. */
  readonly selectedText?: string | undefined
  /** Of a sheet, counted from 0. */
  readonly cell?: WorkbookCell | undefined
  readonly instruction: string
}

export const readCanvasComments = ({
  reviewComments = []
}: Pick<ChatMessage, "reviewComments">): readonly CanvasComment[] =>
  reviewComments.flatMap((comment) => {
    const { data } = commentSchema.safeParse(comment)
    if (!data) return []
    const { instruction, source, anchor } = data
    const { selectedText, ranges: [range] = [] } = anchor
    const cell = range && { row: range.startRow, column: range.startColumn }
    return [{ canvasId: source.canvaId, selectedText, cell, instruction }]
  })
