/*
 * Keeps its children mounted until they have folded away. `isOpen` is what the parent wants,
 * `isShown` whether anything is rendered: it follows at once on opening, and after a timer on
 * closing.
 */
import { useEffect, useState, type ReactNode } from "react"
import { cn } from "../kit/cn.ts"

export interface AccordionProps {
  readonly isOpen: boolean
  readonly className?: string
  readonly children: ReactNode
}

/** A block that unfolds, and folds away the same way. */
export function Accordion({ isOpen, className, children }: AccordionProps) {
  const [isShown, setShown] = useState(isOpen)
  if (isOpen && !isShown) setShown(true)
  // Where nothing moves no transition ends.
  useEffect(() => {
    if (isOpen) return undefined
    const timer = setTimeout(() => setShown(false), durationMs)
    // Opened again in time, the block keeps its children and their state.
    return () => clearTimeout(timer)
  }, [isOpen])
  if (!isShown) return null
  return (
    <div
      inert={!isOpen}
      className={cn(
        "grid transition-[grid-template-rows,opacity] duration-300 ease-[cubic-bezier(0,0,0,1)]",
        "grid-rows-[1fr] starting:grid-rows-[0fr] starting:opacity-0",
        !isOpen && "grid-rows-[0fr] opacity-0"
      )}
    >
      <div className={cn("min-h-0 overflow-clip", className)}>{children}</div>
    </div>
  )
}

/**
 * Has to equal `duration-300` above, or the content goes too early or lingers.
 */
const durationMs = 300
