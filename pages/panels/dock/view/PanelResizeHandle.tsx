/*
 * Draws the separator of one split and turns drags and arrow keys into a new ratio, the share of
 * the split that its first pane gets. The separator lies in an element that covers the split's
 * box, and the pointer is measured against that element. No ratio is kept here: the line moves
 * once `split` comes back with a new one.
 */
import { Direction } from "radix-ui"
import type { KeyboardEvent, PointerEvent } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePanelInternalActions } from "../dock/panelHooks.ts"
import type { PanelSplit } from "../layout/PanelLayoutNode.ts"
import { boxStyle, type PanelBox } from "./placePanels.ts"

export interface PanelResizeHandleProps {
  readonly split: PanelSplit
  /** What both panes cover. */
  readonly box: PanelBox
}

/**
 * A share of the split, not of the dock: one press takes a ratio of 0.5 to 0.55 or 0.45.
 */
const KEY_STEP = 0.05

/** The line between two panes, which can be dragged, or moved with the arrow keys. */
export function PanelResizeHandle({ split, box }: PanelResizeHandleProps) {
  const t = useTranslations("Panels")
  const { resizeSplit } = usePanelInternalActions()
  const isRightToLeft = Direction.useDirection() === "rtl"
  const isHorizontal = split.direction === "horizontal"

  const followPointer = (event: PointerEvent<HTMLDivElement>): void => {
    const { currentTarget, pointerId, clientX, clientY } = event
    const area = currentTarget.parentElement
    // Capture doubles as the sign that a drag is on. The browser drops it when the button is let
    // go, so a mere hover ends here and no flag is needed.
    if (!area || !currentTarget.hasPointerCapture(pointerId)) return
    const { left, right, top, width, height } = area.getBoundingClientRect()
    // Measured from the side where the first pane starts. With an area from 100 to 900 and the
    // pointer at 300, the ratio is 200 / 800 = 0.25, or 600 / 800 = 0.75 from right to left.
    const along = isRightToLeft ? right - clientX : clientX - left
    resizeSplit(split.id, isHorizontal ? along / width : (clientY - top) / height)
  }
  const followKeys = (event: KeyboardEvent): void => {
    const forward = isHorizontal ? (isRightToLeft ? "ArrowLeft" : "ArrowRight") : "ArrowDown"
    const back = isHorizontal ? (isRightToLeft ? "ArrowRight" : "ArrowLeft") : "ArrowUp"
    // Arrows across the other axis, and keys such as Tab, keep their usual effect.
    if (event.key !== forward && event.key !== back) return
    event.preventDefault()
    resizeSplit(split.id, split.ratio + (event.key === forward ? KEY_STEP : -KEY_STEP))
  }

  return (
    <div style={boxStyle(box)} className="pointer-events-none absolute z-10">
      <div
        data-resize-handle=""
        role="separator"
        aria-label={t("resize")}
        aria-orientation={isHorizontal ? "vertical" : "horizontal"}
        aria-valuenow={Math.round(split.ratio * 100)}
        tabIndex={0}
        onPointerDown={({ currentTarget, pointerId, button }) => {
          // Without capture the one-pixel line would lose the pointer on the first quick move.
          if (button === 0) currentTarget.setPointerCapture(pointerId)
        }}
        onPointerMove={followPointer}
        onKeyDown={followKeys}
        style={{ [isHorizontal ? "insetInlineStart" : "top"]: `${split.ratio * 100}%` }}
        className={cn(
          "pointer-events-auto absolute touch-none bg-(--border-default) transition-colors",
          "hover:bg-(--text-brand) active:bg-(--text-brand) before:absolute",
          isHorizontal
            ? "inset-y-0 w-px cursor-col-resize before:inset-y-0 before:-inset-x-1"
            : "inset-x-0 h-px cursor-row-resize before:inset-x-0 before:-inset-y-1"
        )}
      />
    </div>
  )
}
