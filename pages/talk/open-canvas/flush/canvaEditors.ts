import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { CommentTarget } from "../comments/canvasComments.ts"

export type PresentationSaveResult =
  | {
      readonly status: "saved"
      /** A save of somebody's changes may have made a new version. */
      readonly canvas: Pick<CanvasRecord, "id" | "version">
    }
  | {
      readonly status: "failed"
      /** "editor-crashed", "too-large", "request-failed", "unavailable" and others. */
      readonly code: string
    }

/** What others may ask of an open editor. */
interface CanvaEditorHandle<SaveResult> {
  /** It holds changes that no save has stored yet. */
  readonly isDirty: () => boolean
  readonly flush: () => Promise<SaveResult>
}

export type PresentationEditorHandle = CanvaEditorHandle<PresentationSaveResult>
/** Its `flush` resolves to true when all is saved. */
export type DocumentEditorHandle = CanvaEditorHandle<boolean>

/** The editor of an open document. Its handle is absent until it is there. */
export type FolderEditor = {
  /** The version that holds what is saved. A save may have made a new one. */
  readonly getTarget?: () => CommentTarget
  /** When somebody has last typed into it, by the page's clock. */
  readonly getTypedAt?: () => number
} & (
  | {
      readonly type: "presentation"
      readonly controller?: PresentationEditorHandle | null | undefined
    }
  | { readonly type: "document"; readonly controller?: DocumentEditorHandle | null | undefined }
)
