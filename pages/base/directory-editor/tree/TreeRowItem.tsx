import { memo } from "react"
import {
  cn,
  IconChevronRightSm,
  IconFile,
  IconFolder,
  IconFolderOpen,
  IconTriangleWarning
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"

const STEP_PX = 14

export const rowIndent = (depth: number) => ({ paddingInlineStart: depth * STEP_PX + 6 })

export interface TreeRowItemProps {
  readonly rowKey: string
  readonly path: string
  readonly name: string
  /** 0 at the top. */
  readonly depth: number
  /** Among those that lie beside it, from 1. */
  readonly position: number
  readonly siblingCount: number
  readonly isDirectory: boolean
  readonly isOpen: boolean
  readonly isActive: boolean
  /** A file that nobody can open. */
  readonly isOff: boolean
  /** Where the Tab key leads. */
  readonly isTabStop: boolean
  readonly isDraggable: boolean
  readonly isDropTarget: boolean
  readonly hasError: boolean
}

/** Has plain values only: people type into one of many files, and the other rows stay as they are. */
export const TreeRowItem = memo(function TreeRowItem({
  rowKey,
  path,
  name,
  depth,
  position,
  siblingCount,
  isDirectory,
  isOpen,
  isActive,
  isOff,
  isTabStop,
  isDraggable,
  isDropTarget,
  hasError
}: TreeRowItemProps) {
  const t = useTranslations("DirectoryEditor")
  const Icon = isDirectory ? (isOpen ? IconFolderOpen : IconFolder) : IconFile
  return (
    <div
      role="treeitem"
      // A row that is deleted gives the focus to the one beside it.
      data-row=""
      data-key={rowKey}
      tabIndex={isTabStop ? 0 : -1}
      aria-level={depth + 1}
      aria-posinset={position}
      aria-setsize={siblingCount}
      aria-expanded={isDirectory ? isOpen : undefined}
      aria-selected={isActive}
      aria-disabled={isOff || undefined}
      title={path}
      draggable={isDraggable}
      style={rowIndent(depth)}
      className={cn(
        "flex h-7 items-center gap-1.5 rounded-control pe-1.5 text-ui-sm text-default select-none",
        "-outline-offset-2 hover:bg-state-hover",
        isActive && "bg-state-selected shadow-control ring-1 ring-darker hover:bg-state-selected",
        isDropTarget && "bg-state-brand hover:bg-state-brand",
        isOff && "text-subtle"
      )}
    >
      <IconChevronRightSm
        aria-hidden
        size={14}
        className={cn(
          "shrink-0 text-subtle",
          !isDirectory && "invisible",
          isOpen && "rotate-90 rtl:-rotate-90"
        )}
      />
      <Icon aria-hidden size={16} className="shrink-0 text-muted" />
      <span className={cn("truncate", hasError && "text-danger")}>{name}</span>
      {hasError && (
        <IconTriangleWarning
          role="img"
          aria-label={t("has_error")}
          size={14}
          className="ms-auto shrink-0 text-danger"
        />
      )}
    </div>
  )
})
