import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

interface InlineUserInputContainerProps {
  readonly children: ReactNode
  readonly className?: string | undefined
}

/** Holds a form by which the assistant asks for something within the conversation. */
export function InlineUserInputContainer({ children, className }: InlineUserInputContainerProps) {
  return (
    <div
      className={cn(
        "mb-4 w-full rounded-card-md bg-card p-4 ring-1 ring-default md:w-2/3",
        className
      )}
    >
      {children}
    </div>
  )
}
