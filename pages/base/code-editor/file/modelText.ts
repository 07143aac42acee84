import type { editor as Editor } from "monaco-editor/editor/editor.api.js"
import { withoutByteOrderMark } from "#shared/helpers/text-encoding/withoutByteOrderMark.ts"
import { findChange } from "./findChange.ts"

/** With its byte-order mark: a file that had one keeps it. */
export function readText(model: Editor.ITextModel): string {
  return model.getValue(undefined, true)
}

/** Changes only what differs, so that the cursor, the folds and the view stay. It can be undone. */
export function replaceText(model: Editor.ITextModel, lastSynced: string, content: string): void {
  // An empty model takes over the line endings of the text.
  if (model.getValueLength() === 0) {
    model.setValue(content)
    return
  }
  const isLonger = content.startsWith(lastSynced) && !lastSynced.endsWith("\r")
  const end = model.getFullModelRange().getEndPosition()
  const change = isLonger
    ? { range: fromTo(end, end), text: content.slice(lastSynced.length) }
    : changeOf(model, content)
  model.pushEditOperations([], [change], () => null)
}

function changeOf(model: Editor.ITextModel, content: string) {
  const after = withoutByteOrderMark(content).replaceAll(/\r\n?|\n/g, model.getEOL())
  const { start, end, text } = findChange(model.getValue(), after)
  return { range: fromTo(model.getPositionAt(start), model.getPositionAt(end)), text }
}

interface Place {
  readonly lineNumber: number
  readonly column: number
}

function fromTo(start: Place, end: Place) {
  return {
    startLineNumber: start.lineNumber,
    startColumn: start.column,
    endLineNumber: end.lineNumber,
    endColumn: end.column
  }
}
