import { useMemo, type ReactNode } from "react"
import {
  findScroller,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import { getVisibleRangeBoundingRect } from "../geometry/rangeBoxes.ts"
import { SelectionBands } from "./SelectionBands.tsx"
import type { SelectedPassage } from "./useSelectedPassage.ts"

interface PassagePopoverProps {
  readonly selected: SelectedPassage
  /** Shows what is selected also when the selection has gone elsewhere. */
  readonly isMarked?: boolean
  readonly onClose: () => void
  readonly children: ReactNode
}

/** Stands above a selected passage, without taking the focus. */
export function PassagePopover({
  selected: { range, selectionRoot },
  isMarked = false,
  onClose,
  children
}: PassagePopoverProps) {
  const anchor = useMemo(() => {
    // Where the passage has left the sight, its popover waits at the edge.
    const scroller = findScroller(selectionRoot)
    const getBoundingClientRect = () => {
      const { top, left, right, bottom } = getVisibleRangeBoundingRect(range, scroller)
      return new DOMRect(left, top, right - left, bottom - top)
    }
    return { current: { getBoundingClientRect } }
  }, [range, selectionRoot])
  return (
    <SivoPopover open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <SivoPopoverAnchor virtualRef={anchor} />
      {isMarked && <SelectionBands range={range} selectionRoot={selectionRoot} />}
      <SivoPopoverContent
        side="top"
        align="center"
        sideOffset={8}
        // The passage moves when the page scrolls or an answer above it grows.
        updatePositionStrategy="always"
        onOpenAutoFocus={(event) => event.preventDefault()}
        className="w-fit overflow-visible p-0 ring-0 shadow-none"
      >
        {children}
      </SivoPopoverContent>
    </SivoPopover>
  )
}
