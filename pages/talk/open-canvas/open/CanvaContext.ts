import { createContext, useContext, useEffect } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ReviewComment } from "../../composer/index.ts"
import type { CommentTarget } from "../comments/canvasComments.ts"
import type { FolderEditor } from "../flush/canvaEditors.ts"
import type { ChatFlushResult } from "../flush/flushCanvaEditorBeforeChat.ts"
import type { CanvaQuote } from "../quotes/resolveActiveCanvaQuote.ts"

export interface OpenCanvaOptions {
  /** The chat offers nothing that could be asked about the document. */
  readonly areActionsDisabled?: boolean | undefined
}

export interface CanvaTyping {
  /** By the page's clock. */
  readonly lastAt: number
  /** The last message has gone without some of it. */
  readonly isSinceMessage: boolean
  /** The version that holds it, once it is saved. */
  readonly getTarget: () => CommentTarget
}

export interface CanvaContextValue {
  /** The document beside the conversation. */
  readonly openCanva: CanvasRecord | null
  readonly areActionsDisabled: boolean
  /** Null closes it. */
  readonly setOpenCanva: (canva: CanvasRecord | null, options?: OpenCanvaOptions) => void
  /** A message may speak of what somebody has just changed in the document. */
  readonly flushActiveCanvaBeforeChat: () => Promise<ChatFlushResult>
  /** Before that. Gives what tells afterwards which version the message's comments are about. */
  readonly followSave: () => (comments: readonly ReviewComment[]) => readonly ReviewComment[]
  /** What is being typed into the open document. Null where nobody has typed. */
  readonly readTyping: () => CanvaTyping | null
  /** What the composer quotes of the open document. */
  readonly visibleQuote: CanvaQuote | null
  readonly setQuote: (quote: CanvaQuote | null) => void
  /** It does not come back when its document is opened again. */
  readonly dismissQuote: () => void
  readonly setActiveEditor: (editor: FolderEditor | null) => void
}

export const CanvaContext = createContext<CanvaContextValue | null>(null)

/** Null where no document can stand beside the conversation. */
export const useOptionalCanvaContext = (): CanvaContextValue | null => useContext(CanvaContext)

export function useCanvaContext(): CanvaContextValue {
  const context = useOptionalCanvaContext()
  if (!context) throw new Error("useCanvaContext must be used within a CanvaProvider")
  return context
}

/** For the editor of the open document: it is asked to save before a message goes. */
export function useActiveCanvaEditor(editor: FolderEditor): void {
  const { setActiveEditor } = useCanvaContext()
  // Its handle may come later than the editor, and change.
  useEffect(() => setActiveEditor(editor))
  useEffect(() => () => setActiveEditor(null), [setActiveEditor])
}
