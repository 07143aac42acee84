/*
 * Draws a source's number in a small tinted box, with a minimum width so that a single digit does
 * not make it narrower.
 */
import { cn } from "../../../base/design-system/index.ts"

interface SourceNumberProps {
  readonly number: number
  readonly className?: string
}

export function SourceNumber({ number, className }: SourceNumberProps) {
  return (
    <span
      className={cn(
        "min-w-[1.25em] rounded-xs bg-state-brand px-0.75 text-center text-ui-xs leading-[1.25] font-strong text-brand",
        className
      )}
    >
      {number}
    </span>
  )
}
