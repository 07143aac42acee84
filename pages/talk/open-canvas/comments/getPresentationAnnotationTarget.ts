import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { PresentationEditorHandle } from "../flush/canvaEditors.ts"
import type { CommentTarget } from "./canvasComments.ts"

type CanvasVersion = Pick<CanvasRecord, "id" | "version">

/**
 * The version that a comment on a presentation is about. What somebody has just changed is saved
 * first: the assistant has to see what they see. Null when that fails, and then there is no comment.
 */
export async function getPresentationAnnotationTarget(
  canva: CanvasVersion,
  controller: PresentationEditorHandle | null | undefined
): Promise<CommentTarget | null> {
  if (!controller?.isDirty()) return toTarget(canva)
  const result = await controller.flush()
  return result.status === "saved" ? toTarget(result.canvas) : null
}

const toTarget = ({ id, version }: CanvasVersion): CommentTarget => ({
  canvaId: id,
  canvaVersion: version
})
