/*
 * Lays out one emoji per row in five columns, with visible headings taken from the translator that
 * the caller passes in. The cells do the real work and get the whole row item; this code settles
 * order, width and heading. No column can be sorted. The first and last have fixed pixel widths,
 * the three between them are flexible with a minimum.
 */
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import { flexible, type SivoTableColumn } from "../../../base/design-system/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import {
  ActionsCell,
  AddedByCell,
  DetailsCell,
  EmojiCell,
  SelectAll,
  SelectionCell
} from "./cells.tsx"

export const createEmojiColumns = (
  t: ReturnType<typeof useTranslations<"CustomEmojis">>
): readonly SivoTableColumn<CustomEmojiItem>[] => [
  {
    id: "selection",
    // Reads the row model on each render of the header, so it covers the rows that the table holds
    // at that time.
    header: ({ table }) => (
      <SelectAll shortcodes={table.getRowModel().rows.map(({ original }) => original.shortcode)} />
    ),
    enableSorting: false,
    meta: { sizing: { kind: "pixel", width: 44 } },
    cell: ({ row }) => <SelectionCell emoji={row.original} />
  },
  {
    id: "emoji",
    header: t("columns.emoji"),
    enableSorting: false,
    meta: { sizing: flexible(3, { minWidth: 144 }) },
    cell: ({ row }) => <EmojiCell emoji={row.original} />
  },
  {
    id: "details",
    header: t("columns.details"),
    enableSorting: false,
    meta: { sizing: flexible(3, { minWidth: 120 }) },
    cell: ({ row }) => <DetailsCell emoji={row.original} />
  },
  {
    id: "addedBy",
    header: t("columns.added_by"),
    enableSorting: false,
    meta: { sizing: flexible(2, { minWidth: 96 }) },
    cell: ({ row }) => <AddedByCell emoji={row.original} />
  },
  {
    id: "actions",
    header: () => <span className="sr-only">{t("columns.actions")}</span>,
    enableSorting: false,
    meta: { sizing: { kind: "pixel", width: 112 } },
    cell: ({ row }) => <ActionsCell emoji={row.original} />
  }
]
