import { useEffect, useState, type RefObject } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  getReviewCommentSelection,
  type ReviewCommentSelection
} from "../text/reviewCommentSelection.ts"

export interface SelectedPassage {
  readonly range: Range
  readonly selectionRoot: HTMLElement
  readonly passage: ReviewCommentSelection
}

/** What is selected in one of the parts that can be commented on, as soon as the pointer lets go. */
export function useSelectedPassage(
  frame: RefObject<HTMLElement | null>,
  /** Finds the parts. */
  rootSelector: string
) {
  const [selected, setSelected] = useState<SelectedPassage | null>(null)
  const read = useSivoStableCallback(() => setSelected(readPassage(frame.current, rootSelector)))
  useEffect(() => {
    const readSoon = () => void requestAnimationFrame(read)
    const readKey = ({ key, shiftKey }: KeyboardEvent) => {
      if (shiftKey || key === "Shift") readSoon()
    }
    const forget = () => {
      if (getSelection()?.isCollapsed) setSelected(null)
    }
    document.addEventListener("pointerup", readSoon)
    // What is only selected as a whole, such as a formula, takes the press for the begin of a drag.
    document.addEventListener("dragend", readSoon)
    document.addEventListener("keyup", readKey)
    document.addEventListener("selectionchange", forget)
    return () => {
      document.removeEventListener("pointerup", readSoon)
      document.removeEventListener("dragend", readSoon)
      document.removeEventListener("keyup", readKey)
      document.removeEventListener("selectionchange", forget)
    }
  }, [read])
  return selected
}

function readPassage(frame: HTMLElement | null, rootSelector: string): SelectedPassage | null {
  const selection = getSelection()
  if (!frame || !selection || selection.isCollapsed || selection.rangeCount === 0) return null
  const range = selection.getRangeAt(0)
  const passages = [...frame.querySelectorAll<HTMLElement>(rootSelector)]
    .filter((root) => range.intersectsNode(root))
    .flatMap((selectionRoot) => {
      const part = cutToRoot(range, selectionRoot)
      const passage = getReviewCommentSelection(part, selectionRoot)
      return passage ? { range: part, selectionRoot, passage } : []
    })
  // One comment is about one part.
  return passages.length === 1 ? passages[0]! : null
}

/** People let go beside the text, and a triple click selects up to the next paragraph, wherever that is. */
function cutToRoot(range: Range, root: Element): Range {
  const part = range.cloneRange()
  if (!root.contains(range.startContainer)) part.setStart(root, 0)
  if (!root.contains(range.endContainer)) part.setEnd(root, root.childNodes.length)
  return part
}
