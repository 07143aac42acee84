/*
 * Helps a toolbar decide where to stand and when to wait. `placeOfSelection` measures the
 * selection in viewport coordinates, and `useIsPointerDown` tells whether a press that began in
 * the editor is still held.
 */
import type { EditorState } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"
import { useEffect, useState } from "react"
import { findScroller, keepInSight } from "../../base/design-system/index.ts"

export interface ShownEditor {
  readonly state: EditorState
  /** Null while nothing shows it. */
  readonly view: EditorView | null
}

/** What a menu above the selection stands beside. */
export function placeOfSelection({ view, state }: ShownEditor): DOMRect {
  if (!view) return new DOMRect()
  const start = view.coordsAtPos(state.selection.from)
  const end = view.coordsAtPos(state.selection.to)
  const left = Math.min(start.left, end.left)
  // With a start at 100 to 120, an end whose top is 100 shares its line, but one whose top is 120
  // does not. The width is then 0, as the distance between the two ends says nothing about the
  // lines' extent.
  const isOneLine = start.bottom > end.top
  const width = isOneLine ? Math.abs(end.left - start.left) : 0
  return keepInSight(
    new DOMRect(left, start.top, width, end.bottom - start.top),
    findScroller(view.dom).getBoundingClientRect()
  )
}

/** While the pointer still draws the selection the toolbar would only be in its way. */
export function useIsPointerDown(editor: ShownEditor): boolean {
  const [isDown, setIsDown] = useState(false)
  useEffect(() => {
    const press = ({ target }: PointerEvent) =>
      setIsDown(target instanceof Node && (editor.view?.dom.contains(target) ?? false))
    // Listened for on the document, since a drag may end outside the editor.
    const release = () => setIsDown(false)
    document.addEventListener("pointerdown", press)
    document.addEventListener("pointerup", release)
    document.addEventListener("pointercancel", release)
    return () => {
      document.removeEventListener("pointerdown", press)
      document.removeEventListener("pointerup", release)
      document.removeEventListener("pointercancel", release)
    }
  }, [editor])
  return isDown
}
