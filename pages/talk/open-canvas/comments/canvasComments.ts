import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { ReviewComment } from "../../composer/index.ts"

type CommentAnchor = ReviewComment["anchor"]
export type CanvasAnchorType = CommentAnchor["type"]

/** A region of a slide, and what it has selected. */
export type PresentationAnchor = Extract<CommentAnchor, { type: "presentation" }> & {
  readonly region: SlideBounds
  readonly selectedElements: readonly { readonly id: string; readonly text: string }[]
}

/** What each kind of document can be commented on. */
export interface CanvasAnchors {
  readonly text: Extract<CommentAnchor, { type: "text" }>
  readonly spreadsheet: Extract<CommentAnchor, { type: "spreadsheet" }>
  readonly presentation: PresentationAnchor
}

/** The version of a document that a comment is about. */
export interface CommentTarget {
  readonly canvaId: string
  readonly canvaVersion: number
}

interface CanvasComments {
  readonly anchorType: CanvasAnchorType
  /** Empty while there is no document. */
  readonly canvaId: string | undefined
  readonly canvaVersion: number | undefined
  readonly comments: readonly ReviewComment[]
}

/** Those that are shown on one version of a document. */
export function getCommentsForCanvas({
  anchorType,
  canvaId,
  canvaVersion,
  comments
}: CanvasComments): readonly ReviewComment[] {
  if (!canvaId || canvaVersion === undefined) return []
  const target = { canvaId, canvaVersion }
  return comments.filter((comment) => isFor(target, comment) && comment.anchor.type === anchorType)
}

interface CommentsMerge {
  /** Of all documents. */
  readonly currentComments: readonly ReviewComment[]
  /** What now stands on the target. */
  readonly comments: readonly ReviewComment[]
  readonly commentTarget: CommentTarget
}

/** Takes over what has changed on one version. Comments on anything else stay as they are. */
export const mergeCanvasCommentsForTarget = ({
  currentComments,
  comments,
  commentTarget
}: CommentsMerge): readonly ReviewComment[] => [
  ...currentComments.filter((comment) => !isFor(commentTarget, comment)),
  ...comments.filter((comment) => isFor(commentTarget, comment))
]

/** What was said of one version stands on another from now on, which holds what was seen. */
export const moveCanvasComments = (
  comments: readonly ReviewComment[],
  from: CommentTarget,
  to: CommentTarget
): readonly ReviewComment[] =>
  comments.map((comment) =>
    isFor(from, comment) ? { ...comment, source: { ...comment.source, ...to } } : comment
  )

const isFor = ({ canvaId, canvaVersion }: CommentTarget, { type, source }: ReviewComment) =>
  type === "canvas" &&
  source.type === "canvas" &&
  source.canvaId === canvaId &&
  source.canvaVersion === canvaVersion
