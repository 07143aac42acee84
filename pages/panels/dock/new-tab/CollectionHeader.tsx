/*
 * Draws the heading line of a collection, where the label takes the free width and is cut short so
 * that the controls keep their place.
 */
import type { ReactNode } from "react"

export interface CollectionHeaderProps {
  readonly label: ReactNode
  /** Controls of the collection. */
  readonly children?: ReactNode
}

export function CollectionHeader({ label, children }: CollectionHeaderProps) {
  return (
    <div className="flex h-7 items-center gap-1 px-2">
      <span className="min-w-0 flex-1 truncate text-ui-xs font-medium text-muted">{label}</span>
      {children}
    </div>
  )
}
