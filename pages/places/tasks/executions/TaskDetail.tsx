/*
 * Renders a label and its value as a dt and dd pair, which needs a dl around it, as in
 * TaskDetails.
 */
import type { ReactNode } from "react"

export interface TaskDetailProps {
  readonly label: string
  readonly children: ReactNode
}

/** One row of a definition list. */
export const TaskDetail = ({ label, children }: TaskDetailProps) => (
  <div className="flex gap-4">
    <dt className="w-32 shrink-0 text-muted">{label}</dt>
    <dd className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-1 wrap-anywhere">
      {children}
    </dd>
  </div>
)
