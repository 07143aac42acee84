import type { editor, IRange } from "monaco-editor/editor/editor.api.js"

/** Lines and columns count from 1, as the editor counts them. */
export interface RevealRequest {
  readonly line: number
  readonly startColumn: number
  readonly endLine: number
  readonly endColumn: number
}

/** Selects the range and brings it into view: in the middle, or from its start on when it is long. */
export function selectAndReveal(
  codeEditor: editor.ICodeEditor,
  { line, startColumn, endLine, endColumn }: RevealRequest
): void {
  const range = {
    startLineNumber: line,
    startColumn,
    endLineNumber: endLine,
    endColumn
  }
  codeEditor.setSelection(range)
  if (rangeFitsView(codeEditor, range)) codeEditor.revealRangeInCenter(range)
  else codeEditor.revealRangeAtTop({ ...range, endLineNumber: line, endColumn: startColumn })
}

export function rangeFitsView(
  codeEditor: Pick<
    editor.ICodeEditor,
    "getBottomForLineNumber" | "getLayoutInfo" | "getTopForLineNumber"
  >,
  { startLineNumber, endLineNumber, endColumn }: IRange
): boolean {
  // A range that ends where a line starts doesn't take that line.
  const takesLastLine = endColumn > 1 || endLineNumber === startLineNumber
  const lastLine = takesLastLine ? endLineNumber : endLineNumber - 1
  const height =
    codeEditor.getBottomForLineNumber(lastLine) - codeEditor.getTopForLineNumber(startLineNumber)
  return height <= codeEditor.getLayoutInfo().height
}
