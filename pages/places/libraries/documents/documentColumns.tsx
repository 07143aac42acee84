/*
 * Describes the columns of the table that shows a library's files, as data for the table, while
 * each cell component draws from the whole document of its row. The ids of the sortable columns
 * (name, size, created_at) are the same names that SORTING in documentSorting maps its keys to, so
 * a sorting that the table reports by column id can be turned back into a key.
 */
import type { LibraryDocument } from "#shared/service/library.ts"
import { flexible, type SivoTableColumn } from "../../../base/design-system/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import { ListDate } from "../list/ListDate.tsx"
import {
  ActionsCell,
  DocumentNameCell,
  DocumentStateCell,
  SelectAll,
  SelectionCell,
  SizeCell
} from "./cells.tsx"

type Column = SivoTableColumn<LibraryDocument>

export function createDocumentColumns(
  t: ReturnType<typeof useTranslations<"Libraries">>,
  canEdit: boolean
): readonly Column[] {
  const selection: Column = {
    id: "selection",
    // Takes the ids from the table's current row model, so files that aren't loaded into the table
    // are not among them.
    header: ({ table }) => (
      <SelectAll ids={table.getRowModel().rows.map(({ original }) => original.id)} />
    ),
    enableSorting: false,
    enableHiding: false,
    meta: { sizing: { kind: "pixel", width: 44 } },
    cell: ({ row }) => <SelectionCell document={row.original} />
  }
  // Who can't edit gets no selection column at all, and the table then begins with the name.
  return [
    ...(canEdit ? [selection] : []),
    {
      id: "name",
      accessorKey: "name",
      header: t("table.name"),
      meta: { sizing: flexible(3, { minWidth: 160 }) },
      cell: ({ row }) => <DocumentNameCell document={row.original} />
    },
    {
      id: "state",
      header: t("table.state"),
      enableSorting: false,
      meta: { sizing: flexible(1, { minWidth: 112 }) },
      cell: ({ row }) => <DocumentStateCell document={row.original} />
    },
    {
      id: "size",
      accessorKey: "size",
      header: t("table.size"),
      meta: { sizing: { kind: "pixel", width: 96 }, thClassName: "text-end" },
      cell: ({ row }) => <SizeCell bytes={row.original.size} />
    },
    {
      id: "created_at",
      accessorKey: "created_at",
      header: t("table.date"),
      meta: { sizing: { kind: "pixel", width: 128 } },
      cell: ({ row }) => <ListDate date={row.original.created_at} />
    },
    {
      id: "actions",
      // The column has no visible heading, but screen readers still get one.
      header: () => <span className="sr-only">{t("table.actions")}</span>,
      enableSorting: false,
      meta: { sizing: { kind: "pixel", width: 56 } },
      cell: ({ row }) => <ActionsCell document={row.original} />
    }
  ]
}
