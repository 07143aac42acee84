import type { ReactNode } from "react"
import { cn } from "../../base/design-system/index.ts"

export interface LayerProps {
  readonly isShown: boolean
  readonly children: ReactNode
}

/** One of several things in the same place, of which one is seen. */
export function Layer({ isShown, children }: LayerProps) {
  return (
    <span
      aria-hidden={!isShown}
      className={cn(
        "absolute inset-0 flex items-center justify-center transition-opacity",
        !isShown && "opacity-0"
      )}
    >
      {children}
    </span>
  )
}
