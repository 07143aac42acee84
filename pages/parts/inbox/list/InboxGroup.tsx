import type { ReactNode } from "react"

export interface InboxGroupProps {
  readonly headingId: string
  readonly heading: string
  readonly children: ReactNode
}

export const InboxGroup = ({ headingId, heading, children }: InboxGroupProps) => (
  <section aria-labelledby={headingId}>
    <h2 id={headingId} className="px-3 pt-4 pb-1.5 text-ui-xs font-medium text-subtle">
      {heading}
    </h2>
    <ul className="grid gap-px">{children}</ul>
  </section>
)
