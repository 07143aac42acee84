/*
 * Draws a titled block whose rows fold away under its heading, with room for a count and an
 * action. The rows pass through ListPresence, which animates them as they come and go.
 */
import { Children, useState, type ReactNode } from "react"
import { Accordion, cn, IconChevronRightSm } from "../../../base/design-system/index.ts"
import { ListPresence } from "./ListPresence.tsx"

interface SectionProps {
  readonly title: string
  /**
   * A count of 0 is shown; only leaving it out hides the number.
   */
  readonly count?: number
  readonly isInitiallyOpen?: boolean
  /** Stands there as long as there are no rows. */
  readonly emptyLine?: string | null
  /** What can be done with all of it, beside its title. */
  readonly action?: ReactNode
  /**
   * Children.count decides whether the empty line shows, and it counts a lone false as a child. An
   * empty array gives 0 and brings the line up.
   */
  readonly children: ReactNode
}

/** Rows that can be folded away. */
export function Section({
  title,
  count,
  isInitiallyOpen = true,
  emptyLine = null,
  action,
  children
}: SectionProps) {
  // The prop is only the starting value: changing it later neither opens nor closes the section.
  const [isOpen, setIsOpen] = useState(isInitiallyOpen)
  return (
    <section aria-label={title}>
      <div className="flex items-start justify-between gap-2">
        <h2>
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={() => setIsOpen(!isOpen)}
            className="flex items-center gap-1 rounded-control py-0.5 text-ui-xs font-medium text-subtle hover:text-default"
          >
            {title}
            {count !== undefined && <span className="font-normal tabular-nums">{count}</span>}
            <IconChevronRightSm
              aria-hidden
              size={14}
              className={cn("transition-transform", isOpen && "rotate-90 rtl:-rotate-90")}
            />
          </button>
        </h2>
        {action}
      </div>
      <Accordion isOpen={isOpen}>
        {Children.count(children) === 0 && emptyLine !== null && (
          <p className="px-2 py-1 text-ui-sm text-muted">{emptyLine}</p>
        )}
        <ListPresence>{children}</ListPresence>
      </Accordion>
    </section>
  )
}
