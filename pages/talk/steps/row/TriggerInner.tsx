import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"

interface TriggerInnerProps {
  readonly statusLabel: ReactNode
  readonly statusLabelClassName?: string | undefined
  /** What came of it, in a few words. An open row shows more, and leaves them out. */
  readonly inlineText?: ReactNode
}

export function TriggerInner({ statusLabel, statusLabelClassName, inlineText }: TriggerInnerProps) {
  return (
    <>
      <span dir="auto" className={cn("min-w-0 truncate text-start", statusLabelClassName)}>
        {statusLabel}
      </span>{" "}
      {inlineText && (
        <span
          // At the end of the line, also after what follows the text.
          className="order-1 ms-auto max-w-1/2 min-w-12 shrink-[0.5] truncate text-end text-subtle group-data-open/step:hidden"
        >
          {inlineText}
        </span>
      )}
    </>
  )
}
