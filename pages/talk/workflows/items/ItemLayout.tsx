/*
 * Puts its children in one centred row with a gap, and adds the caller's classes to its own.
 */
import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface ItemLayoutProps {
  readonly children: ReactNode
  readonly className?: string | undefined
}

/** An icon, and what it speaks of. */
export function ItemLayout({ children, className }: ItemLayoutProps) {
  return <div className={cn("flex animate-settle items-center gap-2", className)}>{children}</div>
}
