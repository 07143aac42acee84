import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import type { EditorModule } from "../editor-module/loadEditorModule.ts"

/**
 * Lets the editor end all lines as the text does: it would write its own ends into each of them. A text of
 * one line keeps what the editor would give it.
 */
export function matchLineEndings(
  { editor: { EndOfLineSequence } }: EditorModule,
  model: Editor.ITextModel | null,
  text: string
): void {
  const lineEnd = /\r?\n/.exec(text)?.[0]
  if (!lineEnd || !model || model.getEOL() === lineEnd) return
  model.setEOL(lineEnd === "\n" ? EndOfLineSequence.LF : EndOfLineSequence.CRLF)
}
