/*
 * Draws a row of dots in which the one at `activeIndex` alone is coloured, so earlier steps look
 * like later ones. The index counts from 0; one outside the range colours none. Screen readers get
 * only `label`.
 */
import { cn } from "../kit/cn.ts"

export interface StepDotsProps {
  readonly count: number
  readonly activeIndex: number
  readonly label: string
  readonly activeClassName?: string
}

/** How far somebody has come in a few steps. */
export function StepDots({
  count,
  activeIndex,
  label,
  activeClassName = "bg-primary"
}: StepDotsProps) {
  return (
    <div role="img" aria-label={label} className="flex gap-1.5">
      {Array.from({ length: count }, (_, index) => (
        <span
          key={index}
          aria-hidden
          className={cn(
            "size-1.75 rounded-full transition-colors",
            index === activeIndex ? activeClassName : "bg-state-pressed"
          )}
        />
      ))}
    </div>
  )
}
