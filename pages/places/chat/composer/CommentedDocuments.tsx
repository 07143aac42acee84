/*
 * Hands the composer below it a function that takes a comment and gives back either a way to its
 * document or undefined. It is made anew when the list of documents or the open one changes, so
 * the answer fits what is on the screen.
 */
import { useCallback, type ReactNode } from "react"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import { CommentPlaceContext, type FindCommentPlace } from "../../../talk/composer/index.ts"
import { useChat, useChatCanvas } from "../../../talk/conversation/index.ts"
import { useCanvaContext } from "../../../talk/open-canvas/index.ts"
import { getCanvasCommentOpenTarget } from "./getCanvasCommentOpenTarget.ts"

/** Stands around a chat's composer: from a comment there one gets to the document that it is about. */
export function CommentedDocuments({ children }: { readonly children: ReactNode }) {
  const canvases = useChatCanvas(useChat().chatId)
  const { openCanva, setOpenCanva } = useCanvaContext()
  const findPlace = useCallback<FindCommentPlace>(
    (comment) => {
      // Until the list has loaded, only the open document can match.
      const found = { canvases: canvases ?? [], openCanvas: openCanva, comment }
      const canvas = getCanvasCommentOpenTarget(found)?.canvas
      // With version 2 open, a comment on version 2 gets undefined, since there is nowhere left to
      // go.
      return canvas && !isSameCanvasVersion(canvas, openCanva)
        ? () => setOpenCanva(canvas)
        : undefined
    },
    [canvases, openCanva, setOpenCanva]
  )
  return <CommentPlaceContext value={findPlace}>{children}</CommentPlaceContext>
}
