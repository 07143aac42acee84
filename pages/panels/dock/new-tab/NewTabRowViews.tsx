/*
 * Draws the rows of the new tab page as options: one for an item and one that stands for further
 * rows. The caller says which row is active, and both show it through aria-selected and
 * data-active. A tabIndex of -1 keeps them out of the Tab order, so being active does not depend
 * on DOM focus.
 */
import type { ReactNode } from "react"
import { cn, IconExternalLink } from "../../../base/design-system/index.ts"
import { EnterHint } from "./EnterHint.tsx"
import type { NewTabItemRow } from "./newTabRows.ts"

interface RowProps {
  readonly id: string
  readonly isActive: boolean
}

export interface ItemRowProps extends RowProps {
  readonly row: NewTabItemRow
  /**
   * Stands before the Enter sign, and only on the active row. When undefined, the sign stands
   * alone.
   */
  readonly hint?: string | undefined
}

export function ItemRow({ id, row, isActive, hint }: ItemRowProps) {
  // A row without onSelect is still drawn, but marked with aria-disabled and without the hover
  // colour. On a click, onSelect receives the mouse event itself as its argument, so it may read
  // from it only what such an event has, like the modifier keys.
  const { icon, title, subtitle, detail, isExternal, onSelect } = row
  return (
    <button
      id={id}
      type="button"
      role="option"
      tabIndex={-1}
      aria-selected={isActive}
      aria-disabled={!onSelect}
      data-active={isActive ? "" : undefined}
      onClick={onSelect}
      className={cn(
        "flex min-h-8 w-full items-center gap-2 rounded-control px-2 py-1.5 text-start text-ui-sm text-default",
        onSelect ? "hover:bg-state-hover data-active:bg-state-hover" : "cursor-default"
      )}
    >
      <span className="grid size-4 shrink-0 place-items-center text-muted [&>svg]:size-4">
        {icon}
      </span>
      <span className="flex min-w-0 flex-1 items-baseline gap-2">
        <bdi className="truncate">{title}</bdi>
        {subtitle && (
          <bdi className="min-w-0 flex-1 truncate text-ui-xs text-subtle">{subtitle}</bdi>
        )}
      </span>
      {detail && (
        <span className="max-w-2/5 shrink-0 truncate text-ui-xs text-subtle">{detail}</span>
      )}
      {isExternal && <IconExternalLink size={14} className="shrink-0 text-subtle" />}
      {isActive && <EnterHint {...(hint !== undefined && { label: hint })} />}
    </button>
  )
}

interface MoreRowProps extends RowProps {
  /**
   * Required, so unlike an item row this one has no disabled state.
   */
  readonly onClick: () => void
  readonly children?: ReactNode
}

/** Stands for the rows that a section keeps back. */
export function MoreRow({ id, isActive, onClick, children }: MoreRowProps) {
  return (
    <button
      id={id}
      type="button"
      role="option"
      tabIndex={-1}
      aria-selected={isActive}
      data-active={isActive ? "" : undefined}
      onClick={onClick}
      className="ms-6 h-6 rounded-control px-2 text-ui-xs text-subtle hover:bg-state-hover hover:text-default data-active:bg-state-hover data-active:text-default"
    >
      {children}
    </button>
  )
}
