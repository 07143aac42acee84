import { useState, type ReactNode } from "react"
import { Accordion, cn, IconChevronRightSm } from "../../../base/design-system/index.ts"

interface SectionProps {
  readonly title: string
  readonly count: number
  readonly isInitiallyOpen?: boolean
  readonly children: ReactNode
}

/** Rows that can be folded away. */
export function Section({ title, count, isInitiallyOpen = true, children }: SectionProps) {
  const [isOpen, setIsOpen] = useState(isInitiallyOpen)
  return (
    <section aria-label={title}>
      <h2>
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="flex items-center gap-1 rounded-control py-0.5 text-ui-xs font-medium text-subtle hover:text-default"
        >
          {title}
          <span className="font-normal tabular-nums">{count}</span>
          <IconChevronRightSm
            aria-hidden
            size={14}
            className={cn("transition-transform", isOpen ? "rotate-90" : "rtl:-scale-x-100")}
          />
        </button>
      </h2>
      <Accordion isOpen={isOpen} className="grid gap-1">
        {children}
      </Accordion>
    </section>
  )
}
