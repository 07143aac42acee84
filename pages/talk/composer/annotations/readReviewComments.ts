import { z } from "zod"
import type { ReviewComment } from "../input-data/ReviewComment.ts"

const reviewCommentSchema = z.looseObject({
  id: z.string(),
  instruction: z.string(),
  anchor: z.discriminatedUnion("type", [
    z.looseObject({ type: z.literal("text"), selectedText: z.string() }),
    z.looseObject({ type: z.literal("spreadsheet"), label: z.string() }),
    z.looseObject({
      type: z.literal("presentation"),
      selectedElements: z.array(z.looseObject({ text: z.string() })),
      slideNumber: z.number()
    })
  ])
})

/** What can be shown of a message's comments. Those that this version does not know are left out. */
export const readReviewComments = (
  comments: readonly unknown[]
): readonly Pick<ReviewComment, "id" | "instruction" | "anchor">[] =>
  comments.flatMap((comment) => {
    const read = reviewCommentSchema.safeParse(comment)
    return read.success ? [read.data as Pick<ReviewComment, "id" | "instruction" | "anchor">] : []
  })
