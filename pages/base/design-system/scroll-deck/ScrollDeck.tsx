import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"

/** Cards beside each other, as many as there are. What does not fit is scrolled to, card by card. */
export function ScrollDeck({ className, ...elementProps }: ComponentProps<"section">) {
  return (
    <section
      // Without anything to press inside, the keyboard could not scroll it.
      tabIndex={0}
      {...elementProps}
      className={cn(
        "flex snap-x snap-proximity gap-3 overflow-x-auto overscroll-x-contain *:data-scroll-deck-item:snap-start",
        className
      )}
    />
  )
}

/** A card of a `ScrollDeck`. */
export function ScrollDeckItem({ className, ...elementProps }: ComponentProps<"div">) {
  return <div data-scroll-deck-item {...elementProps} className={cn("shrink-0", className)} />
}
