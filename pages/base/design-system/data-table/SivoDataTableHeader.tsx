/*
 * Draws the head of a data table, with a row for each header group and a cell for each header. The
 * outer component reads label and sort order from the table and passes them down as props, and the
 * cell decides between a sort button and plain text. Where resizing is on, a cell also gets a
 * handle at its end edge. The handle keeps no width: it turns pointer moves and arrow keys into
 * pixel deltas and reports them through `onResizeColumn`.
 */
import type { Header } from "@tanstack/react-table"
import type { KeyboardEvent, PointerEvent, ReactNode, Ref } from "react"
import { IconChevronDownSm, IconChevronExpandY, IconChevronUpSm } from "../icons/arrows.ts"
import { cn } from "../kit/cn.ts"
import { runsRightToLeft } from "../kit/runsRightToLeft.ts"
import { SivoTableHead, SivoTableHeader, SivoTableRow } from "../table/SivoTable.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import type { DataTableFeatures, SivoTable } from "./dataTableFeatures.ts"
import "./data-table.css"

export type DataTableVariant = "default" | "card"

/**
 * The head needs a background of its own, because rows pass beneath it while it stays in sight.
 */
const DATA_TABLE_HEADER_BACKGROUND: Readonly<Record<DataTableVariant, string>> = {
  default: "bg-muted",
  card: "bg-card"
}

/** Makes a column wider by so many pixels, or narrower. */
export type ResizeColumn = (columnId: string, delta: number) => void

export interface SivoDataTableHeaderProps<Item extends object> {
  readonly table: SivoTable<Item>
  readonly className?: string | undefined
  readonly enableColumnResizing?: boolean | undefined
  /**
   * Without it no handle is drawn, even where `enableColumnResizing` is set.
   */
  readonly onResizeColumn?: ResizeColumn | undefined
  readonly useNewStyling?: boolean | undefined
  readonly variant?: DataTableVariant | undefined
  readonly theadRef?: Ref<HTMLTableSectionElement> | undefined
  /** Somebody else keeps it in sight. */
  readonly emulatedSticky?: boolean | undefined
}

export function SivoDataTableHeader<Item extends object>({
  table,
  className,
  enableColumnResizing = false,
  onResizeColumn,
  useNewStyling = false,
  variant = "default",
  theadRef,
  emulatedSticky = false
}: SivoDataTableHeaderProps<Item>) {
  // With `emulatedSticky` the head is `relative` and not static, so that it still has a position
  // for its stacking order to act on.
  return (
    <SivoTableHeader
      ref={theadRef}
      data-sivo-data-table-header
      data-variant={variant}
      className={cn(
        "z-sticky scroll-mt-(--page-layout-sticky-top,0px)",
        DATA_TABLE_HEADER_BACKGROUND[variant],
        emulatedSticky ? "relative" : "sticky top-(--page-layout-sticky-top,0px)",
        useNewStyling && "text-sm"
      )}
    >
      {table.getHeaderGroups().map((group) => (
        <SivoTableRow key={group.id} className="border-b-0!">
          {group.headers.map((header) => (
            <SivoDataTableHead
              key={header.id}
              header={header}
              // Read here: the header stays the same object when its column is sorted, or the items change.
              label={header.isPlaceholder ? null : renderHeader(header)}
              sorted={header.column.getIsSorted()}
              enableColumnResizing={enableColumnResizing}
              onResizeColumn={onResizeColumn}
              useNewStyling={useNewStyling}
              variant={variant}
              className={cn(className, header.column.columnDef.meta?.thClassName)}
            />
          ))}
        </SivoTableRow>
      ))}
    </SivoTableHeader>
  )
}

type Sorted = false | "asc" | "desc"

interface SivoDataTableHeadProps<Item extends object> {
  readonly header: Header<DataTableFeatures, Item>
  readonly label: ReactNode
  readonly sorted: Sorted
  readonly enableColumnResizing: boolean
  readonly onResizeColumn: ResizeColumn | undefined
  readonly useNewStyling: boolean
  readonly variant: DataTableVariant
  readonly className: string
}

function SivoDataTableHead<Item extends object>({
  header,
  label,
  sorted,
  enableColumnResizing,
  onResizeColumn,
  useNewStyling,
  variant,
  className
}: SivoDataTableHeadProps<Item>) {
  const { column } = header
  // Columns of a fixed pixel width get no handle. A column without any sizing does get one.
  const canResize = enableColumnResizing && column.columnDef.meta?.sizing?.kind !== "pixel"
  // A null label, as a placeholder has, leads to an empty span even if the column can be sorted: a
  // button there would have no name. `aria-sort` is left out altogether while the column is not
  // sorted.
  return (
    <SivoTableHead
      colSpan={header.colSpan}
      aria-sort={sorted ? (sorted === "asc" ? "ascending" : "descending") : undefined}
      className={cn(
        "relative",
        useNewStyling ? "px-3.5" : "text-muted",
        variant === "card" && "bg-card",
        className
      )}
    >
      {column.getCanSort() && label !== null ? (
        <button
          type="button"
          onClick={column.getToggleSortingHandler()}
          className="-mx-1 inline-flex max-w-full items-center gap-1 rounded-control px-1 py-0.5 font-medium hover:bg-state-hover"
        >
          <span className="truncate">{label}</span>
          <LegacySortIcon sorted={sorted} />
        </button>
      ) : (
        <span className="block truncate">{label}</span>
      )}
      {canResize && onResizeColumn && (
        <ColumnEdge onResize={(delta) => onResizeColumn(column.id, delta)} />
      )}
    </SivoTableHead>
  )
}

function renderHeader<Item extends object>(header: Header<DataTableFeatures, Item>) {
  const { header: label } = header.column.columnDef
  // A missing header becomes null, which the cell takes as having no label and so no sort button.
  return typeof label === "function" ? label(header.getContext()) : (label ?? null)
}

export function LegacySortIcon({ sorted }: { readonly sorted: Sorted }) {
  if (sorted === "asc") return <IconChevronUpSm aria-hidden className="size-3 shrink-0" />
  if (sorted === "desc") return <IconChevronDownSm aria-hidden className="size-3 shrink-0" />
  return <IconChevronExpandY aria-hidden className="size-3 shrink-0 text-muted" />
}

const KEYBOARD_STEP_PX = 16

/**
 * Dragging and arrow keys both give pixels on the screen, positive to the right, and
 * `resizeTowards` turns them into growth of the column.
 */
function ColumnEdge({ onResize }: { readonly onResize: (delta: number) => void }) {
  const t = useUiTranslations("Ui.components.dataTable")
  const resizeTowards = (element: Element, pixels: number) => {
    // The handle sits at the inline end, which is the left side when text runs right to left. A
    // move of 10 pixels to the left is -10 there and makes the column 10 wider. Moves without a
    // sideways part are not reported.
    if (pixels !== 0) onResize(runsRightToLeft(element) ? -pixels : pixels)
  }
  const drag = (event: PointerEvent<HTMLButtonElement>) => {
    // Moves also arrive when the pointer merely hovers. Only a pointer captured on pointer down
    // counts, and the capture keeps the moves coming once it has left the narrow handle. The
    // browser releases it on pointer up, so no handler is needed for the end.
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    // This is the distance since the last event, not since the start of the drag, so the receiver
    // has to add the deltas up.
    resizeTowards(event.currentTarget, event.movementX)
  }
  const step = (event: KeyboardEvent<HTMLButtonElement>) => {
    if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return
    // Keeps the arrow keys from scrolling as well. Other keys have returned above and keep their
    // usual effect.
    event.preventDefault()
    const pixels = event.key === "ArrowRight" ? KEYBOARD_STEP_PX : -KEYBOARD_STEP_PX
    resizeTowards(event.currentTarget, pixels)
  }
  return (
    <button
      type="button"
      aria-label={t("resizeColumn")}
      onPointerDown={(event) => event.currentTarget.setPointerCapture(event.pointerId)}
      onPointerMove={drag}
      onKeyDown={step}
      className="absolute inset-y-2 -end-1 z-sticky w-2 cursor-col-resize touch-none after:absolute after:inset-y-0 after:start-[3px] after:w-px after:bg-(--border-control) after:opacity-0 hover:after:bg-(--text-subtle) focus-visible:after:opacity-100 [thead:hover_&]:after:opacity-100"
    />
  )
}
