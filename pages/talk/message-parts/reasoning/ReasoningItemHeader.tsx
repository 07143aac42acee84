/*
 * Lays out a header line with room for something at its far end, and offers a small square as a
 * mark. The line's container can also be used alone, with other children.
 */
import type { ComponentProps, ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

export function Dot({ className, ...elementProps }: ComponentProps<"span">) {
  return (
    <span
      {...elementProps}
      className={cn("inline-flex items-center justify-center leading-none", className)}
    >
      ■
    </span>
  )
}

export function ReasoningItemHeaderContainer({ children }: { readonly children: ReactNode }) {
  return <div className="flex items-center justify-between gap-6 pt-0.75">{children}</div>
}

interface ReasoningItemHeaderProps {
  readonly header: string
  readonly rightOfHeader?: ReactNode
}

/**
 * The text is the key of its span, so a changed header makes a new element. Only then do the
 * `starting:` styles apply and the text fades in; a span that merely changed its content would not
 * move. With something at its right, the header neither shrinks nor wraps.
 */
export function ReasoningItemHeader({ header, rightOfHeader }: ReasoningItemHeaderProps) {
  return (
    <ReasoningItemHeaderContainer>
      <span
        // A new text comes up into the place of the old one.
        key={header}
        className={cn(
          "text-ui-md font-medium text-subtle transition-[opacity,translate] duration-300 starting:translate-y-2 starting:opacity-0",
          rightOfHeader && "shrink-0 whitespace-nowrap"
        )}
      >
        {header}
      </span>
      {rightOfHeader}
    </ReasoningItemHeaderContainer>
  )
}
