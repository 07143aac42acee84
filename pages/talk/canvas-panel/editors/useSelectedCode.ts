/*
 * Follows what is selected in a code editor, and gives its text with a place on the screen for a
 * menu to stand at. It reads when a key or the pointer is let go and when the text loses focus, so
 * a selection that is still being dragged does not count yet. The text and range are those of the
 * moment of reading, while the rectangle is measured again at each call and so follows scrolling.
 */
import { useEffect, useState } from "react"
import type { FileCodeEditorProps } from "../../../base/code-editor/index.ts"
import { keepInSight } from "../../../base/design-system/index.ts"

export type CodeEditor = Parameters<NonNullable<FileCodeEditorProps["onMount"]>>[0]

interface SelectedCode {
  readonly text: string
  readonly getBoundingClientRect: () => DOMRect
  readonly contextElement: HTMLElement
  readonly reset: () => void
}

const nowhere = { left: 0, top: 0, height: 0 }

/** What is selected in a code editor, as soon as the pointer or the key lets go. Null where that is nothing. */
export function useSelectedCode(editor: CodeEditor | null): SelectedCode | null {
  const [selected, setSelected] = useState<SelectedCode | null>(null)
  useEffect(() => {
    if (!editor) return undefined
    // Without focus in the text the selection counts as none, so leaving the editor clears it.
    const read = () => setSelected(editor.hasTextFocus() ? readSelection(editor) : null)
    const listeners = [editor.onKeyUp(read), editor.onDidBlurEditorText(read)]
    const readSoon = () => void requestAnimationFrame(read)
    // Listens on the document, since a drag that began in the editor can end outside it.
    document.addEventListener("pointerup", readSoon)
    return () => {
      for (const listener of listeners) listener.dispose()
      document.removeEventListener("pointerup", readSoon)
    }
  }, [editor])
  return selected
}

function readSelection(editor: CodeEditor): SelectedCode | null {
  const selection = editor.getSelection()
  const model = editor.getModel()
  const text = (selection && model?.getValueInRange(selection)) ?? ""
  if (!selection || !model || text.trim() === "") return null
  const start = selection.getStartPosition()
  const { lineNumber } = start
  const firstLineEnd =
    selection.endLineNumber === lineNumber
      ? selection.getEndPosition()
      : { lineNumber, column: model.getLineMaxColumn(lineNumber) }
  return {
    text,
    getBoundingClientRect() {
      const sight = editor.getContainerDomNode().getBoundingClientRect()
      const { left, top, height } = editor.getScrolledVisiblePosition(start) ?? nowhere
      const end = editor.getScrolledVisiblePosition(firstLineEnd)?.left ?? left
      // Cut off at the editor's width: from 50 to 900 in an editor 600 wide gives 550. A start at
      // 700 would give -100, and becomes 0.
      const width = Math.max(0, Math.min(end, sight.width) - left)
      const line = new DOMRect(sight.left + left, sight.top + top, width, height)
      return keepInSight(line, sight)
    },
    // The editor's own keys are read on this element, and come first.
    contextElement: editor.getContainerDomNode(),
    // Puts the cursor at the end of what was selected, which leaves nothing selected.
    reset: () => editor.setPosition(selection.getEndPosition())
  }
}
