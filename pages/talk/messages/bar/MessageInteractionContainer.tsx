import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface MessageInteractionContainerProps {
  readonly isLastMessage: boolean
  /** There is nothing to do yet. The bar keeps its place. */
  readonly hide?: boolean | undefined
  readonly className?: string | undefined
  readonly children: ReactNode
}

/** What can be done with a message. Of older ones it shows while somebody is there. */
export function MessageInteractionContainer({
  isLastMessage,
  hide = false,
  className,
  children
}: MessageInteractionContainerProps) {
  return (
    <div
      inert={hide}
      className={cn(
        "flex min-h-8 w-full items-center justify-between gap-2 py-0.5 opacity-0 transition-opacity duration-500 ease-in-out",
        !hide && "group-focus-within/message:opacity-100 group-hover/message:opacity-100",
        !hide && "has-data-reading-aloud:opacity-100",
        !hide && isLastMessage && "opacity-100",
        className
      )}
    >
      {children}
    </div>
  )
}

export interface MessageInteractionSectionProps {
  readonly className?: string | undefined
  readonly children: ReactNode
}

/** Buttons that belong together. */
export function MessageInteractionSection({ className, children }: MessageInteractionSectionProps) {
  return <div className={cn("flex items-center gap-2", className)}>{children}</div>
}
