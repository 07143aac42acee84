/*
 * Draws the separator on the sidebar's inner edge and turns drags and arrow keys into a new width
 * or a closed sidebar. Both ways end in `commitWidth`, which decides between open and closed and
 * passes the result to the provider. The handle must stand inside the provider's wrapper, because
 * it reads the current widths from CSS properties there.
 */
import { useContext, useEffect, useRef, type ComponentProps, type KeyboardEvent } from "react"
import { cn } from "../kit/cn.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import {
  readPixelProperty,
  readSidebarMinOpenWidth,
  SIDEBAR_REQUESTED_WIDTH_PROPERTY
} from "./readSidebarMinOpenWidth.ts"
import { SidebarWidthContext, useSivoSidebar } from "./SidebarContext.ts"
import {
  getSidebarCollapseWidth,
  shouldCollapseSidebarWidth,
  SIDEBAR_MAX_WIDTH,
  type SidebarSide
} from "./sidebarWidth.ts"
import { trackSidebarEdge, type CommitSidebarWidth } from "./trackSidebarEdge.ts"

export interface ResizeHandleProps extends Omit<ComponentProps<"div">, "ref"> {
  readonly side: SidebarSide
}

const resizeHandleClasses = [
  "absolute inset-y-0 -end-1.5 z-sticky w-3 cursor-col-resize touch-none outline-none select-none",
  // While it is dragged the whole window keeps its cursor.
  "data-dragging:before:fixed data-dragging:before:inset-0",
  // A short grip that goes along with the pointer, or stands in the middle for the keyboard.
  "after:absolute after:start-1 after:top-(--sidebar-resize-proximity-y) after:h-8 after:w-0.75",
  "after:-translate-y-1/2 after:rounded-full after:bg-(--border-control)",
  "after:opacity-[var(--sidebar-resize-proximity-indicator-opacity,0)] after:transition-opacity",
  "data-dragging:after:bg-primary",
  "focus-visible:after:top-1/2 focus-visible:after:bg-(--border-focus) focus-visible:after:opacity-100"
]

/** The sidebar's inner edge: drag it, or press the arrow keys on it. */
export function ResizeHandle({ side, className, ...elementProps }: ResizeHandleProps) {
  const t = useUiTranslations("Ui.components.sidebar")
  const { open, setOpen, setWidth } = useSivoSidebar({ required: true })
  const width = useContext(SidebarWidthContext)
  const handle = useRef<HTMLDivElement>(null)
  /** What the sidebar opens with again after a drag has closed it. */
  const chosenWidth = useRef(width)

  // Lets the tracker ask for the open state when it needs it, so the effect below need not depend
  // on `open` and start again in the middle of a drag.
  const isOpen = useSivoStableCallback(() => open)
  // Passing calls set the open state only when it changes and leave `chosenWidth` alone. A
  // persistent call settles both. If 300 was chosen and a drag passes 260 on its way to closing,
  // the last call closes the sidebar and puts 300 back, so it does not reopen at 260.
  const commitWidth = useSivoStableCallback<Parameters<CommitSidebarWidth>, void>(
    (requestedWidth, collapseWidth, options) => {
      const staysOpen = !shouldCollapseSidebarWidth(requestedWidth, collapseWidth)
      if (staysOpen !== open || options.persistent) setOpen(staysOpen, options)
      if (staysOpen && options.persistent) chosenWidth.current = requestedWidth
      if (staysOpen) setWidth(requestedWidth, options)
      else if (options.persistent) setWidth(chosenWidth.current, options)
    }
  )
  // The tracker's return value is the effect's cleanup, so a change of `side` ends the old
  // tracking before the new one starts.
  useEffect(
    () =>
      trackSidebarEdge(handle.current!, {
        side,
        wrapper: wrapperOf(handle.current!),
        isOpen,
        commitWidth
      }),
    [side, isOpen, commitWidth]
  )

  const resizeByKey = (event: KeyboardEvent<HTMLDivElement>) => {
    if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return
    event.preventDefault()
    const wrapper = wrapperOf(event.currentTarget)
    const minOpenWidth = readSidebarMinOpenWidth(wrapper)
    const requested = readPixelProperty(wrapper, SIDEBAR_REQUESTED_WIDTH_PROPERTY)
    // The property is missing until a width has been chosen; then the width from the context
    // counts.
    const startWidth = requested.value > 0 ? requested.value : width
    const step = event.shiftKey ? 32 : 8
    const isWider = (event.key === "ArrowRight") === (side === "left")
    // Starts from at least the minimum, so that a press acts on the width in view. On a left
    // sidebar with 300 requested and a minimum of 240, ArrowRight asks for 308, or 332 with Shift.
    // From 200 requested, ArrowLeft asks for 240 - 8 = 232, and the collapse width decides whether
    // that closes it.
    const nextWidth = Math.max(startWidth, minOpenWidth) + (isWider ? step : -step)
    commitWidth(nextWidth, getSidebarCollapseWidth(minOpenWidth), { persistent: true })
  }
  return (
    <div
      {...elementProps}
      ref={handle}
      role="separator"
      aria-orientation="vertical"
      aria-label={t("resize")}
      aria-valuenow={open ? width : 0}
      aria-valuemin={0}
      aria-valuemax={SIDEBAR_MAX_WIDTH}
      tabIndex={0}
      onKeyDown={resizeByKey}
      className={cn(resizeHandleClasses, className)}
    />
  )
}

function wrapperOf(handle: HTMLElement): HTMLElement {
  // Relies on the `data-slot` that `Provider` sets on its wrapper.
  return handle.closest<HTMLElement>("[data-slot='sidebar-wrapper']")!
}
