import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface AuthCardShellProps {
  readonly className?: string | undefined
  readonly children: ReactNode
}

/** The frame of what the sign-in panel asks for. */
export function AuthCardShell({ className, children }: AuthCardShellProps) {
  return (
    <section className={cn("mx-auto flex w-full max-w-80 flex-col gap-4", className)}>
      {children}
    </section>
  )
}
