import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

/** What the editor of each type gets. */
export interface EditorAreaProps {
  /** With the text that is shown. */
  readonly canva: CanvasRecord
  /** What is edited of it. */
  readonly text: string
  readonly label: string
  /** The assistant is still writing it. */
  readonly isWriting: boolean
  /**
   * Gets the whole text after each change, and from an editor that tells a moment later also the text that
   * was changed. Absent where nothing can be changed.
   */
  readonly onChange: ((text: string, edited?: string) => void) | undefined
  readonly onSave: () => void
}
