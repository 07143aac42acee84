import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

interface TrayFoldProps {
  readonly isOpen: boolean
  readonly children: ReactNode
}

/** Grows out of the line above it, and goes back into it. */
export const TrayFold = ({ isOpen, children }: TrayFoldProps) => (
  <div
    inert={!isOpen}
    className={cn(
      "grid grid-cols-1 duration-[240ms] ease-[cubic-bezier(0.32,0.72,0,1)]",
      "motion-safe:transition-[grid-template-rows,opacity]",
      isOpen ? "grid-rows-[1fr]" : "grid-rows-[0fr] opacity-0"
    )}
  >
    <div className="min-h-0 overflow-hidden">{children}</div>
  </div>
)
