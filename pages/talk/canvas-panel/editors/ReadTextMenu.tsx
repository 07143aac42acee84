import type { RefObject } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { findScroller, keepInSight } from "../../../base/design-system/index.ts"
import { CanvaBubbleMenu, type SelectionAnchor } from "../../open-canvas/index.ts"
import { useSelectedPassage, type SelectedPassage } from "../../passages/index.ts"

export interface ReadTextMenuProps {
  readonly canva: CanvasRecord
  /** Around the text. */
  readonly frame: RefObject<HTMLElement | null>
  /** Finds the text in the frame. */
  readonly textSelector?: string
}

/** Stands above what is selected in a text that can only be read, which has no menu of its own. */
export function ReadTextMenu({ canva, frame, textSelector = "[role=textbox]" }: ReadTextMenuProps) {
  const selected = useSelectedPassage(frame, textSelector)
  return (
    <CanvaBubbleMenu
      canva={canva}
      anchor={selected && toAnchor(selected)}
      readPlainContent={() => selected?.passage.selectedText ?? ""}
      onResetSelection={() => getSelection()?.removeAllRanges()}
    />
  )
}

const toAnchor = ({ range, selectionRoot }: SelectedPassage): SelectionAnchor => ({
  getBoundingClientRect: () =>
    keepInSight(range.getBoundingClientRect(), findScroller(selectionRoot).getBoundingClientRect())
})
