import type { ReactNode, Ref } from "react"
import { cn } from "../../../base/design-system/index.ts"

/** Left free beside everything that stands in the reading column and hangs out of it. */
export const CHAT_RAIL_PADDING_CLASSNAME = "px-4"
/** The reading column, and what hangs out of it on both sides. */
export const LANDING_CONTENT_MAX_WIDTH_CLASSNAME = "max-w-[calc(var(--measure)+2*var(--hang))]"

export interface ChatInputContainerProps {
  readonly ref?: Ref<HTMLDivElement>
  readonly className?: string
  /** The composer. */
  readonly children: ReactNode
}

/** Keeps the composer on the text's edge. */
export function ChatInputContainer({ ref, className, children }: ChatInputContainerProps) {
  return (
    <div
      ref={ref}
      className={cn(
        "pointer-events-none flex w-full shrink-0 justify-center",
        CHAT_RAIL_PADDING_CLASSNAME,
        className
      )}
    >
      <div
        className={cn(
          "pointer-events-auto relative z-30 w-full min-w-0",
          LANDING_CONTENT_MAX_WIDTH_CLASSNAME
        )}
      >
        {children}
      </div>
    </div>
  )
}
