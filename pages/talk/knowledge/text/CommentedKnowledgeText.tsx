/*
 * Draws a knowledge text and, where comments are allowed, a popover for the passages selected in
 * it. A selection and an instruction become one ReviewComment, which goes to onAdd or onSend;
 * nothing is kept here.
 */
import { useRef } from "react"
import { toKnowledgeUri } from "../../../parts/knowledge/index.ts"
import type { ReviewComment } from "../../composer/index.ts"
import { ReviewCommentSelectionPopover, type SelectedPassage } from "../../passages/index.ts"
import {
  KNOWLEDGE_TEXT_SELECTOR,
  KnowledgeText,
  type KnowledgeTextProps
} from "./KnowledgeText.tsx"

export interface CommentedKnowledgeTextProps extends KnowledgeTextProps {
  readonly canComment: boolean
  /** Keeps the comment for a later message. */
  readonly onAdd: (comment: ReviewComment) => void
  /** Sends it at once. */
  readonly onSend?: (comment: ReviewComment) => void
}

/** A document whose passages can be commented on, for the assistant to mend. */
export function CommentedKnowledgeText({
  canComment,
  onAdd,
  onSend,
  ...text
}: CommentedKnowledgeTextProps) {
  const frame = useRef<HTMLDivElement>(null)
  // Each call makes a new id, so the same wish made twice differs in its id. Whoever looks for
  // duplicates must compare instruction, source and anchor, as appendKnowledgeFileReviewComment
  // does.
  const toComment = ({ passage }: SelectedPassage, instruction: string): ReviewComment => ({
    id: crypto.randomUUID(),
    type: "comment",
    instruction,
    source: { type: "url", url: toKnowledgeUri(text.path) },
    anchor: { type: "text", ...passage }
  })
  return (
    <div ref={frame}>
      <KnowledgeText {...text} />
      {canComment && (
        <ReviewCommentSelectionPopover
          frame={frame}
          rootSelector={KNOWLEDGE_TEXT_SELECTOR}
          onAdd={(selected, instruction) => onAdd(toComment(selected, instruction))}
          onSend={onSend && ((selected, instruction) => onSend(toComment(selected, instruction)))}
        />
      )}
    </div>
  )
}
