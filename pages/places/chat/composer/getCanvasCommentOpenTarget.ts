import type { ReviewComment } from "../../../talk/composer/index.ts"

/** One version of a document beside the chat. */
interface CanvasVersion {
  readonly id: string
  readonly version: number
}

export interface CanvasCommentOptions<Canvas extends CanvasVersion> {
  readonly canvases: readonly Canvas[]
  /** Those in the composer, where they are known. */
  readonly currentComments?: readonly ReviewComment[] | undefined
  readonly openCanvas: Canvas | null
  readonly comment: ReviewComment
}

export interface CanvasCommentTarget<Canvas> {
  readonly canvas: Canvas
  /** All that are shown on it. */
  readonly comments: readonly ReviewComment[]
}

/** Where a comment on a document is to be seen. */
export function getCanvasCommentOpenTarget<Canvas extends CanvasVersion>({
  canvases,
  currentComments,
  openCanvas,
  comment
}: CanvasCommentOptions<Canvas>): CanvasCommentTarget<Canvas> | undefined {
  const { source } = comment
  if (source.type !== "canvas") return undefined
  const isCommented = (canvas: CanvasVersion | null) =>
    canvas?.id === source.canvaId && canvas.version === source.canvaVersion
  const canvas = canvases.find(isCommented) ?? (isCommented(openCanvas) ? openCanvas : null)
  if (!canvas) return undefined
  const isOnIt = ({ source: other }: ReviewComment) =>
    other.type === "canvas" && isCommented({ id: other.canvaId, version: other.canvaVersion })
  return { canvas, comments: currentComments?.filter(isOnIt) ?? [comment] }
}
