/*
 * Fills the place of an empty list with a title and, where one is given, a line below it. Both are
 * handed to the general component as children and not as its own `title` and `description`, so the
 * smaller, muted text styles chosen here apply.
 */
import type { ReactNode } from "react"

interface SivoDataListEmptyProps {
  readonly title?: string
  readonly description?: string
  readonly children?: ReactNode
}

/** In the place of a list that has nothing. */
const SivoDataListEmpty = ({ title, description, children }: SivoDataListEmptyProps) => (
  <div className="flex flex-col items-center gap-1 px-4 py-10 text-center text-balance">
    {children}
    {title && <p className="text-title-md font-medium">{title}</p>}
    {description && <p className="text-ui-sm text-subtle">{description}</p>}
  </div>
)

export interface SessionsListEmptyStateProps {
  readonly title: string
  readonly description?: string | undefined
}

export const SessionsListEmptyState = ({ title, description }: SessionsListEmptyStateProps) => (
  <SivoDataListEmpty>
    <p className="text-ui-sm font-medium text-muted">{title}</p>
    {description && <p className="text-ui-xs text-muted">{description}</p>}
  </SivoDataListEmpty>
)
