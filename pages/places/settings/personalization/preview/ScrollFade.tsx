/*
 * Draws a gradient over one edge of a scrolled box; it stays mounted and changes only its opacity,
 * so it can fade both ways, and clicks pass through it.
 */
import { cn } from "../../../../base/design-system/index.ts"

export interface ScrollFadeProps {
  readonly edge: "top" | "bottom"
  readonly isVisible: boolean
}

/** Says that there is more beyond the edge. */
export function ScrollFade({ edge, isVisible }: ScrollFadeProps) {
  return (
    <div
      aria-hidden
      className={cn(
        "pointer-events-none absolute inset-x-0 h-8 from-(--bg-card) to-transparent transition-opacity duration-base",
        edge === "top" ? "top-0 bg-linear-to-b" : "bottom-0 bg-linear-to-t",
        !isVisible && "opacity-0"
      )}
    />
  )
}
