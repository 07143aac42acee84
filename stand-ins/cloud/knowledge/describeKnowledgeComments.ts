/*
 * Writes review comments on knowledge documents as lines of text and reads them back out of such a
 * text. Both directions rely on the same prefix with JSON behind it. `JSON.stringify` escapes line
 * breaks, so a comment stays on one line and splitting at line breaks finds it whole.
 */
import { z } from "zod"
import { KNOWLEDGE_BASE_SPECIAL_URI, type ChatMessage } from "#shared/records/chat/index.ts"

const commentSchema = z.object({
  instruction: z.string(),
  source: z.object({
    type: z.literal("url"),
    url: z.string().startsWith(KNOWLEDGE_BASE_SPECIAL_URI.prefix)
  }),
  anchor: z.object({ type: z.literal("text"), selectedText: z.string() })
})

/** What somebody wants changed in a knowledge document. */
export interface KnowledgeComment {
  readonly url: string
  readonly selectedText: string
  readonly instruction: string
}

const start = "Change in the knowledge: "

/** The comments of a message as the model reads them, a line each. */
export const describeKnowledgeComments = ({
  reviewComments = []
}: Pick<ChatMessage, "reviewComments">): readonly string[] =>
  reviewComments.flatMap((comment) => {
    const { data } = commentSchema.safeParse(comment)
    // Comments on something else, such as a url with another prefix, do not fit the schema and are
    // passed over without an error.
    if (!data) return []
    const { instruction, source, anchor } = data
    const described: KnowledgeComment = {
      url: source.url,
      selectedText: anchor.selectedText,
      instruction
    }
    return [start + JSON.stringify(described)]
  })

export const readKnowledgeComments = (text: string): readonly KnowledgeComment[] =>
  text
    .split("\n")
    .flatMap((line) =>
      line.startsWith(start) ? [JSON.parse(line.slice(start.length)) as KnowledgeComment] : []
    )
