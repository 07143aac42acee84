/*
 * Sets its children side by side at even distances, with the caller's classes merged after its
 * own.
 */
import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface SectionProps {
  readonly children: ReactNode
  readonly className?: string | undefined
}

/** One row of the switcher. */
export function Section({ children, className }: SectionProps) {
  return <div className={cn("flex items-center gap-2 px-2 py-1.5", className)}>{children}</div>
}
