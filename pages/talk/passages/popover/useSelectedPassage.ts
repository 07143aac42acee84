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
    document.addEventListener("keyup", readKey)
    document.addEventListener("selectionchange", forget)
    return () => {
      document.removeEventListener("pointerup", readSoon)
      document.removeEventListener("keyup", readKey)
      document.removeEventListener("selectionchange", forget)
    }
  }, [read])
  return selected
}

function readPassage(frame: HTMLElement | null, rootSelector: string): SelectedPassage | null {
  const selection = getSelection()
  if (!frame || !selection || selection.isCollapsed || selection.rangeCount === 0) return null
  const range = selection.getRangeAt(0).cloneRange()
  const { commonAncestorContainer: ancestor } = range
  const element = ancestor instanceof Element ? ancestor : ancestor.parentElement
  const selectionRoot = element?.closest<HTMLElement>(rootSelector)
  if (!selectionRoot || !frame.contains(selectionRoot)) return null
  const passage = getReviewCommentSelection(range, selectionRoot)
  return passage && { range, selectionRoot, passage }
}
