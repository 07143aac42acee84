import type { ReactNode } from "react"
import { SivoHoverScroll } from "./SivoHoverScroll.tsx"

export interface HoverScrollLabelProps {
  readonly label: string
  /** The label as it is drawn, where that is more than its text. */
  readonly children?: ReactNode
}

/** A label that shows all of itself under the pointer, and is as wide as before while it does. */
export function HoverScrollLabel({ label, children = label }: HoverScrollLabelProps) {
  return (
    <span
      data-label={label}
      className="inline-grid max-w-full min-w-0 grid-cols-[minmax(0,max-content)] *:[grid-area:1/1] after:invisible after:h-0 after:overflow-clip after:whitespace-nowrap after:content-[attr(data-label)] after:[grid-area:1/1]"
    >
      <SivoHoverScroll endOffsetPx={4}>{children}</SivoHoverScroll>
    </span>
  )
}
