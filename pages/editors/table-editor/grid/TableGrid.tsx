/*
 * Draws a table as one focusable grid and turns what people do there into calls of the editor. The
 * editor's row model gives the sorted and filtered rows, and the slice in view is drawn between
 * spacers. Two ways of counting meet here: the editor names a row by its number in the file, while
 * a place is its position on screen, with 0 for the header in both. The hook behind the grid
 * converts between them and handles keys and presses; copy, paste and double click are handled
 * here.
 */
import { useId, useMemo, type RefObject } from "react"
import type { ScrollPosition } from "#shared/desktop/modules/index.ts"
import { SivoTableBody, SivoTypographyP, useKeptScroll } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { measureColumns, Spacer, useRowsInView } from "../../../parts/previews/index.ts"
import { readClipboardCells } from "../copying/clipboardCells.ts"
import type { TableEditor } from "../editing/useTableEditor.ts"
import { CellField } from "./CellField.tsx"
import { ColumnMenu } from "./ColumnMenu.tsx"
import { GridHeader } from "./GridHeader.tsx"
import { GridRow } from "./GridRow.tsx"
import { ROW_HEIGHT_PX } from "./showPlace.ts"
import { useColumnNames } from "./useColumnNames.ts"
import { useGrid } from "./useGrid.ts"

export interface TableGridProps {
  readonly editor: TableEditor
  readonly gridRef: RefObject<HTMLTableElement | null>
  readonly label: string
  readonly onSave: (() => void) | undefined
  readonly initialScroll: ScrollPosition | undefined
  readonly onScrollChange: ((position: ScrollPosition) => void) | undefined
}

/** Beside the text of a cell. In the header stand the sorting and the menu. */
const CELL_ROOM_PX = 44

/**
 * The cells of a table. Only the rows in view are drawn, so the grid itself keeps the focus and names the cell
 * that the keys are on.
 */
export function TableGrid({
  editor,
  gridRef,
  label,
  onSave,
  initialScroll,
  onScrollChange
}: TableGridProps) {
  const t = useTranslations("TableEditor")
  const activeId = useId()
  const box = useKeptScroll({ initialPosition: initialScroll, onChange: onScrollChange })
  const { active, edited, selection, table } = editor
  const { data, limits } = editor.file
  const { columns } = data
  const names = useColumnNames(columns)
  const grid = useGrid({ editor, box, gridRef, activeId, columnCount: columns.length, onSave })
  const { rows } = table.getRowModel()
  // The end is exclusive. With first at 10, the spacer above is 10 * 28 = 280 px high and the
  // first row drawn has place 11, so the scroll height does not depend on what is drawn.
  const { first, end } = useRowsInView(box, ROW_HEIGHT_PX, rows.length)
  const widths = useMemo(() => measure(data), [data])
  // Counts the rows of the data, not those that pass the filters, so the number column keeps its
  // width while somebody filters: 120 rows give 3 digits + 1 = 4.
  const numberWidth = String(data.rows.length).length + 1

  const field = edited && (
    <CellField
      text={edited.text}
      label={names[edited.column]!}
      onWrite={editor.write}
      onClose={(rowSteps, columnSteps) => {
        // The focus moves while the field is still there, since removing a focused field would
        // leave the keys without a target. The move counts from the order of this render, so a new
        // sorting after closing does not change which neighbour is meant.
        grid.focus()
        editor.closeField()
        if (rowSteps !== 0 || columnSteps !== 0) grid.move(rowSteps, columnSteps)
      }}
      onLeave={editor.closeField}
      onCancel={() => {
        editor.cancelField()
        grid.focus()
      }}
    />
  )
  // The active cell is matched by place, the open field by the row's number in the file. The
  // file's third row sorted to the top is asked for with row 3 and place 1.
  const cellsOf = (row: number, place: number) => ({
    activeColumn: grid.place === place ? grid.column : null,
    activeId,
    editedColumn: edited?.row === row ? edited.column : null,
    field: edited?.row === row ? field : null
  })
  // Must add up to the widths in the colgroup. Columns of 10 and 5 characters over 3 rows make 10
  // + 5 + 2 = 17ch, and 2 * 44 + 16 = 104px.
  const width = widths.reduce((sum, width) => sum + width, numberWidth)
  return (
    <div ref={box} className="relative min-h-0 flex-1 overflow-auto">
      <table
        ref={gridRef}
        role="grid"
        tabIndex={0}
        aria-label={label}
        aria-rowcount={rows.length + 1}
        aria-multiselectable
        aria-activedescendant={active ? activeId : undefined}
        className="group/grid table-fixed border-separate border-spacing-0 text-ui-sm tabular-nums outline-none"
        style={{ width: `calc(${width}ch + ${columns.length * CELL_ROOM_PX + 16}px)` }}
        onFocus={({ target, currentTarget }) => {
          // Focus events from the field inside bubble up here too and must change nothing. Coming
          // back keeps the last cell; the first time it is the first row, or the header when no
          // row is shown.
          const firstRow = Math.min(1, rows.length)
          if (target === currentTarget) {
            editor.setActive((last) => last ?? grid.cellAt(firstRow, 0))
          }
        }}
        onKeyDown={grid.pressKey}
        onMouseDown={(event) => {
          // The grid keeps the focus, and a click with Shift selects no text.
          if (!(event.target instanceof HTMLTextAreaElement)) event.preventDefault()
          grid.press(event)
        }}
        onClick={grid.click}
        onDoubleClick={({ target }) => {
          const isCell = target instanceof Element && target.closest("td[data-column]") !== null
          if (active && isCell && !edited) editor.edit(active)
        }}
        onCopy={(event) => {
          // In an open field the browser copies the marked text itself.
          if (!active || edited) return
          event.preventDefault()
          event.clipboardData.setData("text/plain", editor.copy(active))
        }}
        onPaste={(event) => {
          if (!active || edited || !event.clipboardData.types.includes("text/plain")) return
          event.preventDefault()
          const pasted = readClipboardCells(event.clipboardData.getData("text/plain"))
          // Goes through place and column rather than the active cell itself, which may be
          // filtered out or lie past the last column. An active cell guarantees that the place is
          // not null.
          editor.paste(grid.cellAt(grid.place!, grid.column), pasted)
        }}
      >
        <colgroup>
          <col style={{ width: `calc(${numberWidth}ch + 16px)` }} />
          {columns.map(({ id }, column) => (
            <col key={id} style={{ width: `calc(${widths[column]}ch + ${CELL_ROOM_PX}px)` }} />
          ))}
        </colgroup>
        <GridHeader table={table} names={names} columns={columns} {...cellsOf(0, 0)} />
        <SivoTableBody>
          {first > 0 && <Spacer height={first * ROW_HEIGHT_PX} columnCount={columns.length + 1} />}
          {rows.slice(first, end).map(({ id, original }, index) => (
            <GridRow
              key={id}
              item={original}
              place={first + index + 1}
              columns={columns}
              isSelected={selection.selected[id] === true}
              {...cellsOf(original.index + 1, first + index + 1)}
            />
          ))}
          {end < rows.length && (
            <Spacer height={(rows.length - end) * ROW_HEIGHT_PX} columnCount={columns.length + 1} />
          )}
        </SivoTableBody>
      </table>
      {rows.length === 0 && (
        <SivoTypographyP
          size="sm"
          variant="muted"
          role="status"
          className="sticky start-0 w-fit p-3"
        >
          {data.rows.length === 0
            ? t("no_rows")
            : limits.rowsTruncated
              ? t("no_matches_shown", { count: data.rows.length })
              : t("no_matches")}
        </SivoTypographyP>
      )}
      {grid.menu && (
        <ColumnMenu
          editor={editor}
          menu={grid.menu}
          name={names[grid.menu.column]!}
          onClose={() => grid.setMenu(null)}
          onClosed={grid.focus}
        />
      )}
    </div>
  )
}

/** In character cells. */
const measure = ({ columns, rows }: TableEditor["file"]["data"]): readonly number[] =>
  measureColumns({ rows: [columns.map(({ name }) => name), ...rows], columnCount: columns.length })
