/*
 * Draws the rows of the documents list, one component for a document and one for a folder, each as
 * a line or as a card. Both are buttons that can be dragged, and a folder also takes what is
 * dropped onto it. The menu around a row hands its props in, and they are spread onto the button
 * first, so props set after them win where the names are the same.
 */
import { cn, SivoDocumentIcon } from "../../../base/design-system/index.ts"
import type { RowView } from "../../../bots/documents/index.ts"
import { openFromKeyboard } from "../archive/openFromKeyboard.ts"
import { dragPropsOf, useFolderDragAndDrop, useIsDragged, type FolderDrop } from "./dragging.ts"
import { FolderGlyph, FreshnessDot, KivetName, ProjectEmoji, SharedSign } from "./marks.tsx"
import type { ViewMode } from "./useViewMode.ts"

/**
 * Shared by documents and folders. Folders add a height of their own.
 */
const itemStyles = {
  list: "flex h-12 w-full min-w-0 items-center gap-3 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover",
  grid: "grid h-32 min-w-0 grid-rows-[auto_1fr_auto] gap-1.5 rounded-card-md border border-default p-3 text-start text-ui-sm hover:bg-state-hover"
}

interface DocumentItemProps {
  readonly row: RowView
  readonly mode: ViewMode
  readonly isOpen: boolean
  /** Behind a search: where it was found. */
  readonly hasFolder: boolean
  /**
   * What a click does. The row itself doesn't know whether it leads to a panel or a page.
   */
  readonly onOpen: () => void
}

/** One document of a list. Other props are those of its menu. */
export function DocumentItem({
  row,
  mode,
  isOpen,
  hasFolder,
  onOpen,
  ...menuProps
}: DocumentItemProps) {
  const { path, title, fileName, preview, freshness, age, meta, folder, kivet, isForYou } = row
  const isDragged = useIsDragged(path)
  // Whoever looks into a folder knows where they are.
  const detail = hasFolder ? (folder ?? meta) : isForYou ? meta : preview
  // In a list the second line is the detail alone. A grid puts the preview first and falls back to
  // the detail: a row found in "Plans" with a preview shows the preview as a card, but "Plans" as
  // a line.
  return (
    <button
      type="button"
      {...menuProps}
      {...dragPropsOf(path, fileName)}
      title={fileName}
      aria-current={isOpen || undefined}
      onClick={onOpen}
      onKeyDown={openFromKeyboard}
      className={cn(itemStyles[mode], "aria-current:bg-state-pressed", isDragged && "opacity-50")}
    >
      <span data-drag-icon className="relative grid size-5 shrink-0 place-items-center">
        <SivoDocumentIcon name={fileName} />
        <FreshnessDot freshness={freshness} />
      </span>
      <span className="grid min-w-0 flex-1 content-start">
        <bdi className="truncate">{title}</bdi>
        <span className="truncate text-ui-xs text-subtle">
          {mode === "grid" ? (preview ?? detail) : detail}
        </span>
      </span>
      <KivetName kivet={kivet} />
      {age !== null && <span className="shrink-0 text-ui-xs text-subtle">{age}</span>}
    </button>
  )
}

/**
 * The folder and what happens on a drop come from FolderDrop, so they can go to the hook as they
 * are.
 */
interface FolderItemProps extends FolderDrop {
  readonly mode: ViewMode
  readonly onOpen: () => void
}

export function FolderItem({ folder, mode, onDrop, onOpen, ...menuProps }: FolderItemProps) {
  // One hook serves both roles: isOver outlines the folder as a target, isDragged fades it while
  // it is being moved itself. Both sets of props have to be on the same button.
  const { isOver, isDragged, targetProps, dragProps } = useFolderDragAndDrop({ folder, onDrop })
  return (
    <button
      type="button"
      {...menuProps}
      {...targetProps}
      {...dragProps}
      onClick={onOpen}
      onKeyDown={openFromKeyboard}
      className={cn(
        itemStyles[mode],
        mode === "list" ? "h-9" : "h-auto",
        isOver && "outline-2 outline-focus",
        isDragged && "opacity-50"
      )}
    >
      <span data-drag-icon className="grid size-5 shrink-0 place-items-center text-muted">
        {folder.project === null ? <FolderGlyph /> : <ProjectEmoji shortId={folder.project} />}
      </span>
      <bdi className="min-w-0 flex-1 truncate">{folder.name}</bdi>
      {folder.project !== null && <SharedSign />}
    </button>
  )
}
