/*
 * Lays out an icon, a title and an optional description in one line.
 */
import type { IconComponent } from "../../../base/design-system/index.ts"

export interface DesktopFeatureRowProps {
  readonly Icon: IconComponent
  readonly title: string
  readonly description?: string
}

/** One thing that only the desktop app can do. */
export function DesktopFeatureRow({ Icon, title, description }: DesktopFeatureRowProps) {
  // Icon and title keep their width however narrow the row gets. The description alone gives way
  // and is cut off with an ellipsis.
  return (
    <div className="flex items-center gap-2.5 rounded-card-md bg-muted px-3 py-2 text-ui-md">
      <Icon size={16} aria-hidden className="shrink-0 text-muted" />
      <span className="shrink-0 font-medium">{title}</span>
      {description && (
        <span className="min-w-0 truncate text-ui-sm text-subtle">{description}</span>
      )}
    </div>
  )
}
