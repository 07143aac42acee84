import { cn, IconFolder, IconUsers2, SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { RowView } from "../../../bots/documents/index.ts"
import { openFromKeyboard } from "../archive/openFromKeyboard.ts"
import { dragPropsOf, useFolderDragAndDrop, type FolderDrop } from "./dragging.ts"
import type { ViewMode } from "./useViewMode.ts"

const itemStyles = {
  list: "flex h-12 w-full min-w-0 items-center gap-3 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover",
  grid: "grid h-32 min-w-0 content-between rounded-card-md border border-default p-3 text-start text-ui-sm hover:bg-state-hover"
}

interface DocumentItemProps {
  readonly row: RowView
  readonly mode: ViewMode
  readonly isOpen: boolean
  /** Behind a search: where it was found. */
  readonly hasFolder: boolean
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
  const t = useTranslations("Bots.documents_view")
  const { path, title, fileName, preview, freshness, age, meta, folder, kivet, isForYou } = row
  // Whoever looks into a folder knows where they are.
  const detail = hasFolder ? (folder ?? meta) : isForYou ? meta : preview
  return (
    <button
      type="button"
      {...menuProps}
      {...dragPropsOf(path, fileName)}
      title={fileName}
      aria-current={isOpen || undefined}
      onClick={onOpen}
      onKeyDown={openFromKeyboard}
      className={cn(itemStyles[mode], "aria-current:bg-state-pressed")}
    >
      <span data-drag-icon className="relative grid size-5 shrink-0 place-items-center">
        <SivoDocumentIcon name={fileName} />
        {freshness !== "seen" && (
          <span
            role="img"
            aria-label={t(freshness === "new" ? "new_dot" : "changed_dot")}
            className="absolute -end-1 -top-0.5 size-2 rounded-full bg-primary ring-2 ring-(--bg-default)"
          />
        )}
      </span>
      <span className="grid min-w-0 flex-1">
        <bdi className="truncate">{title}</bdi>
        <span className="truncate text-ui-xs text-subtle">
          {mode === "grid" ? (preview ?? detail) : detail}
        </span>
      </span>
      <span className="flex min-w-0 shrink-0 items-center gap-2 text-ui-xs text-subtle">
        {kivet && kivet.name !== "" && (
          <bdi title={t("from_bot", { name: kivet.name })} className="max-w-32 truncate">
            {kivet.name}
          </bdi>
        )}
        {age}
      </span>
    </button>
  )
}

interface FolderItemProps extends FolderDrop {
  readonly mode: ViewMode
  readonly onOpen: () => void
}

export function FolderItem({ folder, mode, onDrop, onOpen, ...menuProps }: FolderItemProps) {
  const t = useTranslations("Bots.documents_view")
  const { isOver, targetProps, dragProps } = useFolderDragAndDrop({ folder, onDrop })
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
        isOver && "outline-2 outline-focus"
      )}
    >
      <span data-drag-icon className="grid size-5 shrink-0 place-items-center text-muted">
        <IconFolder aria-hidden size={16} />
      </span>
      <bdi className="min-w-0 flex-1 truncate">{folder.name}</bdi>
      {folder.project !== null && (
        <span role="img" aria-label={t("with_project")} title={t("with_project")}>
          <IconUsers2 aria-hidden size={14} className="text-subtle" />
        </span>
      )}
    </button>
  )
}
