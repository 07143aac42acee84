import { useMemo, useState } from "react"
import type { Memory } from "#shared/service/memories.ts"
import {
  IconTrash,
  SivoDataTable,
  SivoFloatingSelectionBar,
  toast,
  useSivoConfirmDialog,
  useSivoDataTable
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { MemoriesTableContext, type MemoriesTableState } from "./MemoriesTableContext.ts"
import { createMemoryColumns } from "./memoryColumns.tsx"
import { toMemoryRows } from "./toMemoryRows.ts"

export interface MemoriesTableProps {
  readonly memories: readonly Memory[]
  readonly onEdit?: ((memory: Memory) => void) | undefined
  readonly onDelete?: ((ids: string[]) => Promise<void>) | undefined
}

/** What is remembered, by days. The rows offer what the page can do. */
export function MemoriesTable({ memories, onEdit, onDelete }: MemoriesTableProps) {
  const t = useTranslations("Memories")
  const { organization } = useAuthenticatedSession().session
  const [chosen, setChosen] = useState<Readonly<Record<string, boolean>>>({})
  const canDelete = onDelete !== undefined
  const table = useSivoDataTable({
    tableId: "memories",
    organizationId: organization.id,
    columns: useMemo(() => createMemoryColumns(t, canDelete), [t, canDelete]),
    items: useMemo(() => toMemoryRows(memories), [memories]),
    getItemId: ({ memory }) => memory.id
  })
  const askToDelete = useAskToDelete(onDelete)
  const state: MemoriesTableState = {
    // What has been deleted, here or elsewhere, is chosen no more.
    selection: new Set(memories.flatMap(({ id }) => (chosen[id] ? id : []))),
    select: (ids, isSelected) =>
      setChosen({ ...chosen, ...Object.fromEntries(ids.map((id) => [id, isSelected])) }),
    onEdit,
    askToDelete: canDelete ? askToDelete : undefined
  }
  return (
    <MemoriesTableContext value={state}>
      <SivoDataTable table={table} label={t("list")} useNewStyling />
      <SivoFloatingSelectionBar
        selectedCount={state.selection.size}
        onClear={() => setChosen({})}
        actions={[
          {
            id: "delete",
            label: t("delete_selected"),
            leadIcon: IconTrash,
            onClick: () => askToDelete([...state.selection])
          }
        ]}
      />
    </MemoriesTableContext>
  )
}

function useAskToDelete(
  onDelete: MemoriesTableProps["onDelete"]
): (ids: readonly string[]) => void {
  const t = useTranslations("Memories.delete")
  const { confirm } = useSivoConfirmDialog()
  return (ids) => {
    const count = String(ids.length)
    confirm({
      title: t("title", { count }),
      description: t("description", { count }),
      confirm: {
        label: t("confirm"),
        isDestructive: true,
        onClick: () => onDelete?.([...ids]).catch(() => void toast.error(t("failed")))
      }
    })
  }
}
