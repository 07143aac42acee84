import type { ReactNode, Ref } from "react"
import { cn } from "../../../base/design-system/index.ts"

export interface ChatInputContainerProps {
  /** "page": in the column that pages of lists have. */
  readonly column?: "reading" | "page"
  readonly ref?: Ref<HTMLDivElement>
  readonly className?: string
  /** The composer. */
  readonly children: ReactNode
}

/** Keeps the composer on the text's edge. */
export function ChatInputContainer({
  ref,
  column = "reading",
  className,
  children
}: ChatInputContainerProps) {
  return (
    <div
      ref={ref}
      className={cn("pointer-events-none flex w-full shrink-0 justify-center px-4", className)}
    >
      <div
        className={cn(
          "pointer-events-auto relative z-30 w-full min-w-0",
          // The column, and what hangs out of it on both sides.
          column === "page" ? "max-w-248" : "max-w-[calc(var(--measure)+2*var(--hang))]"
        )}
      >
        {children}
      </div>
    </div>
  )
}
