import { useState } from "react"
import type { ReviewComment } from "../../composer/index.ts"
import type { CanvasAnchors, CanvasAnchorType, CommentTarget } from "./canvasComments.ts"

/** Resolves to true when the chat has taken them. It may call `onSubmitted` before, to close the box. */
export type SubmitComments = (
  comments: readonly ReviewComment[],
  onSubmitted: () => void
) => Promise<boolean>

interface CanvasCommentOptions<Type extends CanvasAnchorType> {
  readonly anchorType: Type
  /** What new comments are about. Null where there can be none. */
  readonly commentTarget: CommentTarget | null
  /** Those that stand on the document now. */
  readonly comments: readonly ReviewComment[]
  readonly canCommentSelection: boolean
  /** Takes over the whole list, for the next message. */
  readonly onCommentsChange: (comments: readonly ReviewComment[]) => void
  /** Sends them at once. */
  readonly onCommentsSubmit?: SubmitComments | undefined
}

type CommentUiState<Selection> =
  | { readonly type: "idle" }
  /** The box for a new comment is open. */
  | { readonly type: "create"; readonly selection: Selection }

export type CanvasCommentState<Type extends CanvasAnchorType> = ReturnType<
  typeof useCanvasCommentState<Type>
>

/** The comments of one document, and the box in which one of them is being written. */
export function useCanvasCommentState<Type extends CanvasAnchorType>({
  anchorType,
  commentTarget,
  comments,
  canCommentSelection,
  onCommentsChange,
  onCommentsSubmit
}: CanvasCommentOptions<Type>) {
  const [uiState, setUiState] = useState<CommentUiState<CanvasAnchors[Type]>>({ type: "idle" })
  const [openCommentId, setOpenCommentId] = useState<string | null>(null)
  const openComment = comments.find(({ id }) => id === openCommentId)
  const setIdle = () => setUiState({ type: "idle" })

  const createComment = (instruction: string): ReviewComment | null =>
    commentTarget && uiState.type === "create"
      ? {
          id: crypto.randomUUID(),
          type: "canvas",
          anchor: uiState.selection,
          instruction,
          source: { type: "canvas", canvaType: anchorType, ...commentTarget }
        }
      : null

  return {
    comments,
    canCommentSelection,
    /** What a new comment is being written about. */
    activeSelection: uiState.type === "create" ? uiState.selection : null,
    /** The one whose box is open. */
    openComment,
    selectCommentSelection(selection: CanvasAnchors[Type]): void {
      setOpenCommentId(null)
      setUiState({ type: "create", selection })
    },
    openCommentBubble(id: string): void {
      setIdle()
      setOpenCommentId(id)
    },
    closeOpenCommentBubble: () => setOpenCommentId(null),
    resetCommentUi(): void {
      setIdle()
      setOpenCommentId(null)
    },
    createComment,
    /** Keeps a new comment for the next message. */
    addNewComment(instruction: string): boolean {
      const comment = createComment(instruction)
      if (!comment) return false
      setIdle()
      onCommentsChange([...comments, comment])
      return true
    },
    /** Sends a new comment. What the chat refuses stays in its box. */
    async submitNewComment(instruction: string): Promise<boolean> {
      const comment = createComment(instruction)
      if (!comment || !onCommentsSubmit) return false
      const isTaken = await onCommentsSubmit([...comments, comment], setIdle)
      if (isTaken) setIdle()
      return isTaken
    },
    changeOpenComment(instruction: string): boolean {
      if (!canCommentSelection || !openComment) return false
      setIdle()
      onCommentsChange(
        comments.map((comment) =>
          comment.id === openComment.id ? { ...comment, instruction } : comment
        )
      )
      return true
    }
  }
}
