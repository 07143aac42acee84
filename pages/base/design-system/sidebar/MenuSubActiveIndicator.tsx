import { useLayoutEffect, useRef, type ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { glide } from "../kit/glide.ts"

const MENU_SUB_ACTIVE_INDICATOR_LAYOUT_ID = "menu-sub-active-indicator"

export interface MenuSubActiveIndicatorProps extends Omit<ComponentProps<"span">, "ref"> {
  /** Indicators with the same id are one bar that slides from row to row. */
  readonly layoutId?: string | undefined
}

/** Stands inside the item of the active sub-row. */
export function MenuSubActiveIndicator({
  layoutId = MENU_SUB_ACTIVE_INDICATOR_LAYOUT_ID,
  className,
  ...elementProps
}: MenuSubActiveIndicatorProps) {
  const bar = useRef<HTMLSpanElement>(null)
  useLayoutEffect(() => slideFromLastPlace(bar.current!, layoutId), [layoutId])
  return (
    <span
      aria-hidden
      data-sidebar="menu-sub-active-indicator"
      {...elementProps}
      ref={bar}
      className={cn("absolute inset-y-1 start-3.25 w-px bg-primary", className)}
    />
  )
}

/** Where bars stood that went in the drawing that is going on. */
const lastPlaces = new Map<string, DOMRect>()

function slideFromLastPlace(bar: HTMLElement, layoutId: string): () => void {
  const from = lastPlaces.get(layoutId)
  const to = bar.getBoundingClientRect()
  if (from) glide(bar, from.x - to.x, from.y - to.y, "base")
  return () => {
    lastPlaces.set(layoutId, bar.getBoundingClientRect())
    queueMicrotask(() => lastPlaces.delete(layoutId))
  }
}
