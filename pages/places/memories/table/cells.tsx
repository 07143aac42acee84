import type { Memory } from "#shared/service/memories.ts"
import {
  IconPencil,
  IconTrash,
  SivoBadge,
  SivoButton,
  SivoCheckbox
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useMemoriesTable } from "./MemoriesTableContext.ts"
import type { MemoryRow } from "./toMemoryRows.ts"
import { useContentPreview } from "./useContentPreview.ts"

interface CellProps {
  readonly memory: Memory
}

export function SelectAll({ ids }: { readonly ids: readonly string[] }) {
  const t = useTranslations("Memories")
  const { selection, select } = useMemoriesTable()
  const isWhole = selection.size === ids.length
  return (
    <SivoCheckbox
      aria-label={t("select_all")}
      checked={selection.size > 0}
      allSelected={isWhole}
      onCheckedChange={() => select(ids, !isWhole)}
    />
  )
}

export function SelectionCell({ memory: { id, content } }: CellProps) {
  const t = useTranslations("Memories")
  const { preview } = useContentPreview(content)
  const { selection, select } = useMemoriesTable()
  return (
    <SivoCheckbox
      aria-label={t("select", { preview })}
      checked={selection.has(id)}
      onCheckedChange={(isSelected) => select([id], isSelected === true)}
    />
  )
}

export function DateCell({ memory: { createdAt }, isFirstOfDay }: MemoryRow) {
  const format = useFormatter()
  if (!isFirstOfDay) return null
  return (
    <time dateTime={createdAt.toISOString()} className="text-muted">
      {format.dateTime(createdAt, { dateStyle: "medium" })}
    </time>
  )
}

/** The dialog shows what is too long for the list. */
export function ContentCell({ memory }: CellProps) {
  const { content } = useContentPreview(memory.content)
  return (
    <span dir="auto" className="line-clamp-4 wrap-anywhere">
      {content}
    </span>
  )
}

export const CategoryCell = ({ memory: { category } }: CellProps) => (
  <SivoBadge title={category} className="max-w-full truncate">
    {category}
  </SivoBadge>
)

export function ActionsCell({ memory }: CellProps) {
  const t = useTranslations("Memories")
  const { preview } = useContentPreview(memory.content)
  const { onEdit, askToDelete } = useMemoriesTable()
  const buttonProps = { variant: "ghost", mode: "icon-only" } as const
  return (
    <div className="flex justify-end">
      {onEdit && (
        <SivoButton
          {...buttonProps}
          icon={IconPencil}
          aria-label={t("edit", { preview })}
          onClick={() => onEdit(memory)}
        />
      )}
      {askToDelete && (
        <SivoButton
          {...buttonProps}
          icon={IconTrash}
          aria-label={t("delete_one", { preview })}
          onClick={() => askToDelete([memory.id])}
        />
      )}
    </div>
  )
}
