import type { EditorErrorCode } from "#shared/records/presentations/editorMessages.ts"

/** A failure that the page acts on. */
export class PresentationEditorSessionError extends Error {
  override readonly name = "PresentationEditorSessionError"
  readonly code: EditorErrorCode

  constructor(code: EditorErrorCode, message: string) {
    super(message)
    this.code = code
  }
}
