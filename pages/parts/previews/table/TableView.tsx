/*
 * Draws a table as a window over its rows. The first row becomes a header that stays in place, the
 * others are sorted, and only the slice that `useRowsInView` gives is put into the document,
 * between spacers that stand for the rest. Clicks on the header change the sort, which is kept
 * here and leads to a new order. Row height and column widths are set beforehand, so scrolling
 * need not measure what it draws.
 */
import { memo, useMemo, useState } from "react"
import {
  IconArrowDown,
  IconArrowUp,
  SivoTableBody,
  SivoTableHeader,
  useKeptScroll
} from "../../../base/design-system/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import type { TextPreviewProps } from "../PreviewProps.ts"
import { measureColumns } from "./measureColumns.ts"
import type { ParsedTable } from "./ParsedTable.ts"
import { sortRows, type TableSort } from "./sortRows.ts"
import { Spacer } from "./Spacer.tsx"
import { useRowsInView } from "./useRowsInView.ts"

/**
 * The window, the spacers and the rows all count with this height. A row that grew taller would
 * shift everything below it away from its reckoned place.
 */
const ROW_HEIGHT_PX = 28
/** A cell shows one line. What is longer is for the text itself. */
const LONGEST_CELL = 1000

export interface TableViewProps extends Pick<TextPreviewProps, "initialScroll" | "onScrollChange"> {
  readonly table: ParsedTable
  readonly label: string
}

/** A table under its first row, which sorts it. Only the rows in view are drawn. */
export function TableView({ table, label, initialScroll, onScrollChange }: TableViewProps) {
  const { rows, columnCount } = table
  const box = useKeptScroll({ initialPosition: initialScroll, onChange: onScrollChange })
  const [sort, setSort] = useState<TableSort | null>(null)
  const [header = []] = rows
  const locale = useLocale()
  // The header is taken off first, so it is never sorted in among the rows. The result is kept
  // between renders, or a long table would be sorted again with each change of the window.
  const sorted = useMemo(() => sortRows(rows.slice(1), sort, locale), [rows, sort, locale])
  const widths = useMemo(() => measureColumns(table), [table])
  // Both are places in `sorted`, and `end` is not included. With `first` at 40 the upper spacer is
  // 1120 pixels high, and the first row drawn has the row index 42: one more for counting from 1,
  // and one for the header.
  const { first, end } = useRowsInView(box, ROW_HEIGHT_PX, sorted.length)
  return (
    // Scrolls by the arrow keys.
    <div ref={box} tabIndex={0} className="min-h-0 flex-1 overflow-auto -outline-offset-2">
      <table
        aria-label={label}
        aria-rowcount={rows.length}
        className="table-fixed border-separate border-spacing-0 text-ui-sm tabular-nums"
        style={{
          width: columnWidth(
            widths.reduce((sum, width) => sum + width),
            columnCount
          )
        }}
      >
        <colgroup>
          {widths.map((width, column) => (
            // oxlint-disable-next-line react/no-array-index-key -- a column is its place
            <col key={column} style={{ width: columnWidth(width) }} />
          ))}
        </colgroup>
        <SivoTableHeader className="sticky top-0 z-sticky">
          <tr aria-rowindex={1} style={{ height: ROW_HEIGHT_PX }}>
            {header.map((title, column) => (
              <HeaderCell
                // oxlint-disable-next-line react/no-array-index-key -- a column is its place
                key={column}
                title={title}
                direction={sort?.column === column ? sort.direction : null}
                onSort={() => setSort(nextSort(sort, column))}
              />
            ))}
          </tr>
        </SivoTableHeader>
        <SivoTableBody>
          {first > 0 && <Spacer height={first * ROW_HEIGHT_PX} columnCount={columnCount} />}
          {sorted.slice(first, end).map((row, index) => (
            // oxlint-disable-next-line react/no-array-index-key -- a row is its place
            <TableRow key={first + index} cells={row} rowIndex={first + index + 2} />
          ))}
          {end < sorted.length && (
            <Spacer height={(sorted.length - end) * ROW_HEIGHT_PX} columnCount={columnCount} />
          )}
        </SivoTableBody>
      </table>
    </div>
  )
}

/** Up, down, and back to the order of the file. */
function nextSort(last: TableSort | null, column: number): TableSort | null {
  // Only one column sorts at a time. Clicks on column 2 give ascending, descending, null; a click
  // on column 3 in between starts there with ascending.
  if (last?.column !== column) return { column, direction: "ascending" }
  return last.direction === "ascending" ? { column, direction: "descending" } : null
}

/** Of one column or of several, with the room beside their texts. */
const columnWidth = (characters: number, columns = 1): string =>
  `calc(${characters}ch + ${24 * columns}px)`

/**
 * Cutting the text off keeps a cell on one line, which the fixed row height needs. Borders are on
 * two sides only, as cells with separate borders would otherwise show double lines.
 */
const cellClasses = "truncate border-e border-b border-default px-2"

/**
 * A null direction means that the table is not sorted by this column. It is then announced as
 * "none" and has no arrow.
 */
interface HeaderCellProps {
  readonly title: string
  readonly direction: TableSort["direction"] | null
  readonly onSort: () => void
}

function HeaderCell({ title, direction, onSort }: HeaderCellProps) {
  const Arrow = direction === "descending" ? IconArrowDown : IconArrowUp
  // Cuts the tooltip as well as the visible text. Sorting still uses the whole field.
  const text = title.slice(0, LONGEST_CELL)
  return (
    <th
      scope="col"
      aria-sort={direction ?? "none"}
      className="border-e border-b border-default p-0"
    >
      <button
        type="button"
        onClick={onSort}
        title={text}
        className="flex size-full items-center gap-1 px-2 font-medium -outline-offset-2 hover:bg-state-hover"
      >
        <bdi className="min-w-0 truncate">{text}</bdi>
        {direction && <Arrow size={12} className="shrink-0" aria-hidden />}
      </button>
    </th>
  )
}

interface TableRowProps {
  readonly cells: readonly string[]
  /** From 1, with the header. */
  readonly rowIndex: number
}

/**
 * While scrolling, a row that stays in view gets the same array and the same index, so `memo`
 * skips it and only the rows that come in are drawn. Both props have to stay comparable by
 * identity for that.
 */
const TableRow = memo(function TableRow({ cells, rowIndex }: TableRowProps) {
  return (
    <tr aria-rowindex={rowIndex} style={{ height: ROW_HEIGHT_PX }}>
      {cells.map((cell, column) => {
        // A field of 5000 characters puts 1000 into the cell and 1000 into its tooltip, which
        // keeps huge fields from slowing down the layout.
        const text = cell.slice(0, LONGEST_CELL)
        return (
          // oxlint-disable-next-line react/no-array-index-key -- a column is its place
          <td key={column} dir="auto" title={text} className={cellClasses}>
            {text}
          </td>
        )
      })}
    </tr>
  )
})
