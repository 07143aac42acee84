import type { ReactNode } from "react"
import { cn } from "../../../../base/design-system/index.ts"

/** What appears below a field makes room for itself, and gives it back. */
export function ComingAndGoing({
  isShown,
  children
}: {
  readonly isShown: boolean
  readonly children: ReactNode
}) {
  return (
    <div
      className={cn(
        "grid grid-rows-[1fr] transition-[grid-template-rows,opacity,translate,display] duration-150 transition-discrete",
        "starting:-translate-y-[3px] starting:grid-rows-[0fr] starting:opacity-0",
        !isShown && "hidden -translate-y-[3px] grid-rows-[0fr] opacity-0"
      )}
    >
      <div className="min-h-0 overflow-clip">{children}</div>
    </div>
  )
}
