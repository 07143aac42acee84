/*
 * Draws a headed section around a list of rows, with room kept above and below by padding.
 */
import type { ReactNode } from "react"

export interface InboxGroupProps {
  /**
   * Must be unique in the page: the section gets its accessible name through this id.
   */
  readonly headingId: string
  readonly heading: string
  /** In pixels: what stands for rows and groups that aren't drawn. */
  readonly before?: number
  readonly after?: number
  readonly children: ReactNode
}

export const InboxGroup = ({
  headingId,
  heading,
  before = 0,
  after = 0,
  children
}: InboxGroupProps) => (
  <section aria-labelledby={headingId} style={{ paddingTop: before, paddingBottom: after }}>
    <h2 id={headingId} className="px-3 pt-4 pb-1.5 text-ui-xs font-medium text-subtle">
      {heading}
    </h2>
    <ul className="grid gap-px pb-px">{children}</ul>
  </section>
)
