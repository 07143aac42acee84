import type { CSSProperties, PointerEvent, ReactNode } from "react"
import { cn } from "../kit/cn.ts"
import "./hover-scroll.css"

const PIXELS_PER_SECOND = 60

export interface SivoHoverScrollProps {
  readonly className?: string | undefined
  /** For what scrolls. */
  readonly contentClassName?: string | undefined
  /** How many pixels before the end it stops. */
  readonly endOffsetPx?: number | undefined
  readonly children?: ReactNode
}

/** One line, cut where the room ends. The pointer over it brings the rest into view. */
export function SivoHoverScroll({
  className,
  contentClassName,
  endOffsetPx = 0,
  children
}: SivoHoverScrollProps) {
  const scroll = ({ currentTarget: line }: PointerEvent<HTMLElement>) => {
    const room = line.getBoundingClientRect()
    const content = line.firstElementChild!.getBoundingClientRect()
    const distance = content.width - room.width - endOffsetPx
    if (distance <= 0) return
    // The hidden end is that of the text, whichever way the window runs.
    const isEndAtRight = content.right - room.right > room.left - content.left
    // In percent of the text, whose width changes when its font arrives meanwhile.
    const shown = `${room.width + endOffsetPx}px`
    const way = isEndAtRight ? `min(0px, ${shown} - 100%)` : `max(0px, 100% - ${shown})`
    line.style.setProperty("--hover-scroll-way", way)
    line.style.setProperty("--hover-scroll-duration", `${distance / PIXELS_PER_SECOND}s`)
    line.dataset["scrolling"] = ""
  }
  return (
    <span
      className={cn("sivo-hover-scroll", className)}
      style={{ "--hover-scroll-way": "0px" } as CSSProperties}
      onPointerEnter={scroll}
      onPointerLeave={rest}
    >
      <span className={contentClassName}>{children}</span>
    </span>
  )
}

function rest({ currentTarget: line }: PointerEvent<HTMLElement>): void {
  delete line.dataset["scrolling"]
}
