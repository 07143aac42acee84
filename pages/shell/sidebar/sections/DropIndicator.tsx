import { cn } from "../../../base/design-system/index.ts"
import type { DropPosition } from "../../../parts/chat-lists/index.ts"

export interface DropIndicatorProps {
  readonly position: DropPosition
  /** In pixels, between the items: the line stands in its middle. */
  readonly gap?: number
}

/** The line where a dragged item would come to stand, at an edge of the box around it. */
export function DropIndicator({ position, gap = 0 }: DropIndicatorProps) {
  const isBefore = position === "before"
  return (
    <div
      aria-hidden
      data-position={position}
      style={{ [isBefore ? "top" : "bottom"]: -gap / 2 }}
      className={cn(
        "pointer-events-none absolute inset-x-2 z-sticky h-0.5 rounded-full bg-primary",
        isBefore ? "-translate-y-1/2" : "translate-y-1/2"
      )}
    />
  )
}
