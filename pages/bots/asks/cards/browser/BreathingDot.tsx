import type { ComponentPropsWithoutRef } from "react"
import { cn } from "../../../../base/design-system/index.ts"

/** Something is live. */
export const BreathingDot = ({ className, ...props }: ComponentPropsWithoutRef<"span">) => (
  <span
    aria-hidden={props["aria-label"] === undefined || undefined}
    className={cn(
      "size-1.75 shrink-0 animate-pulse rounded-full bg-basic-green-strong [animation-duration:1.2s]",
      className
    )}
    {...props}
  />
)
