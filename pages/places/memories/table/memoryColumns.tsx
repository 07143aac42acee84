import { flexible, type SivoTableColumn } from "../../../base/design-system/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import {
  ActionsCell,
  CategoryCell,
  ContentCell,
  DateCell,
  SelectAll,
  SelectionCell
} from "./cells.tsx"
import type { MemoryRow } from "./toMemoryRows.ts"

type Column = SivoTableColumn<MemoryRow>

export function createMemoryColumns(
  t: ReturnType<typeof useTranslations<"Memories">>,
  canSelect: boolean
): readonly Column[] {
  const selection: Column = {
    id: "selection",
    header: ({ table }) => <SelectAll ids={table.getRowModel().rows.map(({ id }) => id)} />,
    enableSorting: false,
    meta: { sizing: { kind: "pixel", width: 44 } },
    cell: ({ row }) => <SelectionCell memory={row.original.memory} />
  }
  return [
    ...(canSelect ? [selection] : []),
    {
      id: "date",
      header: t("columns.date"),
      enableSorting: false,
      meta: { sizing: { kind: "pixel", width: 120 } },
      cell: ({ row }) => <DateCell {...row.original} />
    },
    {
      id: "memory",
      header: t("columns.memory"),
      enableSorting: false,
      meta: { sizing: flexible(3, { minWidth: 160 }) },
      cell: ({ row }) => <ContentCell memory={row.original.memory} />
    },
    {
      id: "category",
      header: t("columns.category"),
      enableSorting: false,
      meta: { sizing: flexible(1, { minWidth: 64 }) },
      cell: ({ row }) => <CategoryCell memory={row.original.memory} />
    },
    {
      id: "actions",
      header: () => <span className="sr-only">{t("columns.actions")}</span>,
      enableSorting: false,
      meta: { sizing: { kind: "pixel", width: 88 } },
      cell: ({ row }) => <ActionsCell memory={row.original.memory} />
    }
  ]
}
