import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { Annotation } from "../input-data/Annotation.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"

/** What a pill shows of a comment. */
export interface AnnotationView {
  readonly instruction: string
  readonly selectedText: string
  readonly label?: string
}

/** One of several. */
export type AnnotationListItem = AnnotationView & {
  readonly id: string
  /** Opens the place that the comment is about. */
  readonly onShowPlace?: (() => void) | undefined
}

export const toAnnotationView = ({
  id,
  comment,
  label,
  target
}: Annotation): AnnotationListItem => ({
  id,
  instruction: comment,
  selectedText: target?.anchor.selectedText ?? "",
  ...(label !== undefined && { label })
})

export const toCommentView = (
  comment: Pick<ReviewComment, "id" | "instruction" | "anchor">
): AnnotationListItem => ({
  id: comment.id,
  instruction: comment.instruction,
  selectedText: getCommentSelectedContent(comment)
})

/** What a comment is about, in words. */
export function getCommentSelectedContent({ anchor }: Pick<ReviewComment, "anchor">): string {
  if (anchor.type === "text") return anchor.selectedText
  if (anchor.type === "spreadsheet") return anchor.label
  const texts = anchor.selectedElements.map(({ text }) => text).filter((text) => text.trim())
  return texts.join("\n") || `Slide ${anchor.slideNumber}`
}

/** The first of its texts that says something, on one line. */
export const getAnnotationPillLabel = (view: AnnotationView): string =>
  toOneLine(view.instruction) || toOneLine(view.selectedText) || toOneLine(view.label ?? "")
