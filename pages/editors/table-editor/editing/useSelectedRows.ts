import { useEffect, useState, type RefObject } from "react"
import { keepInSight } from "../../../base/design-system/index.ts"
import { writeClipboardCells } from "../copying/clipboardCells.ts"
import { ROW_HEIGHT_PX } from "../grid/showPlace.ts"
import type { TableEditor } from "./useTableEditor.ts"

/** Rows that somebody has selected and sees. */
export interface SelectedRows {
  /** As spreadsheets copy them: tabs between the cells, a line for each row. */
  readonly readText: () => string
  /** Of the first one, or of the edge behind which it was scrolled. */
  readonly getBoundingClientRect: () => DOMRect
  readonly contextElement: HTMLElement | undefined
  readonly reset: () => void
}

/** Null where there are none, and while somebody is elsewhere. */
export function useSelectedRows(
  { table, selection, edited, selectedCells, clearSelection }: TableEditor,
  gridRef: RefObject<HTMLTableElement | null>
): SelectedRows | null {
  const { selected } = selection
  const [left, setLeft] = useState<object | null>(null)
  useEffect(() => {
    const follow = ({ target }: FocusEvent) => setLeft(target === gridRef.current ? null : selected)
    document.addEventListener("focusin", follow)
    return () => document.removeEventListener("focusin", follow)
  }, [gridRef, selected])

  const { rows } = table.getRowModel()
  const first = rows.findIndex(({ id }) => selected[id])
  if (first < 0 || edited || left === selected) return null
  return {
    readText: () => writeClipboardCells(selectedCells()),
    getBoundingClientRect() {
      const grid = gridRef.current!
      const box = grid.parentElement!.getBoundingClientRect()
      const top = grid.getBoundingClientRect().top + (first + 1) * ROW_HEIGHT_PX
      return keepInSight(new DOMRect(box.left, top, box.width, ROW_HEIGHT_PX), box)
    },
    get contextElement() {
      return gridRef.current ?? undefined
    },
    reset: clearSelection
  }
}
