import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useChatInput } from "../../composer/index.ts"
import { moveCanvasComments } from "../comments/canvasComments.ts"
import {
  useCanvasCommentsActions,
  useCanvasCommentsState
} from "../comments/canvasCommentsContext.tsx"
import { useCanvaContext } from "./CanvaContext.ts"

/**
 * The first correction makes another version of the open document. To its writer it is the same text: what
 * they have quoted of it and said about it goes along.
 */
export function useMoveToSavedVersion(): (next: CanvasRecord) => void {
  const composer = useChatInput()
  const { openCanva, areActionsDisabled, setOpenCanva, setQuote, visibleQuote } = useCanvaContext()
  const { pendingComments } = useCanvasCommentsState()
  const { setPendingComments } = useCanvasCommentsActions()
  return useSivoStableCallback((next: CanvasRecord) => {
    setOpenCanva(next, { areActionsDisabled })
    if (visibleQuote) setQuote({ ...visibleQuote, canvaVersion: next.version })
    if (!openCanva || !pendingComments) return
    const from = { canvaId: openCanva.id, canvaVersion: openCanva.version }
    const to = { canvaId: next.id, canvaVersion: next.version }
    composer.current?.setReviewComments((comments) => moveCanvasComments(comments, from, to))
    // At once, and not with the composer: the box of a comment would close in between.
    setPendingComments(moveCanvasComments(pendingComments, from, to))
  })
}
