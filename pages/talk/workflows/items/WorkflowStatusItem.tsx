/*
 * Shows a status icon with an optional title beside it, in the shared row layout. The title is
 * kept to one line and cut when it is too long.
 */
import { SivoTypographySpan } from "../../../base/design-system/index.ts"
import { ItemLayout } from "./ItemLayout.tsx"
import { ItemStatusIcon, type ItemStatus } from "./ItemStatusIcon.tsx"

export interface WorkflowStatusItemProps {
  readonly status: ItemStatus
  /**
   * Left out or empty, it leaves the icon standing alone.
   */
  readonly title?: string | undefined
  readonly className?: string | undefined
}

export function WorkflowStatusItem({ status, title, className }: WorkflowStatusItemProps) {
  return (
    <ItemLayout className={className}>
      <ItemStatusIcon status={status} />
      {title && (
        <SivoTypographySpan size="sm" weight="medium" truncate>
          {title}
        </SivoTypographySpan>
      )}
    </ItemLayout>
  )
}
