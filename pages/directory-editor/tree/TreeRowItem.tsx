/*
 * Draws one row of the tree for a file or a directory. It keeps no state: what is open, active,
 * dragged over or next for the Tab key comes in as props, and events go back through the
 * callbacks. Rows are not nested in one another here, so the depth is told by the indent and, to
 * assistive technology, by the aria attributes.
 */
import type { DragEvent } from "react"
import {
  cn,
  IconChevronRightSm,
  IconFile,
  IconFolder,
  IconFolderOpen,
  IconTriangleWarning
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { NodeRow } from "./treeRows.ts"

const STEP_PX = 14

/**
 * Depth 0 gives 6 px, depth 1 gives 20 and depth 2 gives 34, on the side where the text begins.
 */
export const rowIndent = (depth: number) => ({ paddingInlineStart: depth * STEP_PX + 6 })

export interface TreeRowItemProps {
  readonly row: NodeRow
  readonly isOpen: boolean
  readonly isActive: boolean
  /** Where the Tab key leads. */
  readonly isTabStop: boolean
  readonly isDraggable: boolean
  readonly isDropTarget: boolean
  readonly onFocus: () => void
  readonly onPress: () => void
  readonly onDragStart: (event: DragEvent) => void
  readonly onDragOver: (event: DragEvent) => void
  readonly onDrop: (event: DragEvent) => void
}

/**
 * onPress is taken out because it becomes onClick. The other callbacks already bear the names of
 * DOM events and are spread onto the element as they are.
 */
export function TreeRowItem({
  row: { key, node, position, siblingCount },
  isOpen,
  isActive,
  isTabStop,
  isDraggable,
  isDropTarget,
  onPress,
  ...eventProps
}: TreeRowItemProps) {
  const t = useTranslations("DirectoryEditor")
  const file = node.type === "file" ? node.file : undefined
  // Only an explicit false counts; a directory or a file without capabilities stays on. It changes
  // the look and aria-disabled, while a click still reaches onPress.
  const isOff = file?.capabilities?.canSelect === false
  const Icon = file ? IconFile : isOpen ? IconFolderOpen : IconFolder
  return (
    <div
      {...eventProps}
      role="treeitem"
      // A row that is deleted gives the focus to the one beside it.
      data-row=""
      data-key={key}
      tabIndex={isTabStop ? 0 : -1}
      aria-level={node.depth + 1}
      aria-posinset={position}
      aria-setsize={siblingCount}
      aria-expanded={file ? undefined : isOpen}
      aria-selected={isActive}
      aria-disabled={isOff || undefined}
      title={node.path}
      draggable={isDraggable}
      onClick={onPress}
      style={rowIndent(node.depth)}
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
        className={cn("shrink-0 text-subtle", file && "invisible", isOpen && "rotate-90")}
      />
      <Icon aria-hidden size={16} className="shrink-0 text-muted" />
      <span className={cn("truncate", file?.validationState === "error" && "text-danger")}>
        {file?.displayName ?? node.name}
      </span>
      {file?.validationState === "error" && (
        <IconTriangleWarning
          role="img"
          aria-label={t("has_error")}
          size={14}
          className="ms-auto shrink-0 text-danger"
        />
      )}
    </div>
  )
}
