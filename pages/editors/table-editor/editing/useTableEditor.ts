import { useMemo, useState } from "react"
import { writeClipboardCells } from "../copying/clipboardCells.ts"
import { useFileTable } from "../grid/useFileTable.ts"
import { readTableFile } from "../table/readTableFile.ts"
import type { TableFile } from "../table/TableFile.ts"
import {
  addRows,
  fillCells,
  insertColumn,
  openCell,
  removeColumn,
  removeRows,
  type CellPlace
} from "./changeTable.ts"
import { noSelection, selectRows, type RowSelection } from "./selectRows.ts"
import { useTextHistory } from "./useTextHistory.ts"

/** A cell that somebody writes in. */
export interface EditedCell extends CellPlace {
  /** What its field begins with. */
  readonly text: string
  /** The text of the file before it was opened. */
  readonly before: string
  /** The text of the file with another text in the cell. */
  readonly write: (text: string) => string
  readonly step: object
}

export interface TableEditorOptions {
  readonly path: string
  readonly text: string
  readonly isGenerating: boolean
  readonly onChange: (text: string) => void
}

export type TableEditor = ReturnType<typeof useTableEditor>

/** All that can be done with the table of a file. Each change gives its owner the whole text. */
export function useTableEditor({ path, text, isGenerating, onChange }: TableEditorOptions) {
  const history = useTextHistory(text, onChange)
  const { origin } = history
  const [active, setActive] = useState<CellPlace | null>(null)
  // When others change the file, the same places may be other cells.
  const [opened, setOpened] = useState<{ origin: object; cell: EditedCell } | null>(null)
  const [chosen, setChosen] = useState({ origin, selection: noSelection })
  const edited = opened?.origin === origin ? opened.cell : null
  const selection = chosen.origin === origin ? chosen.selection : noSelection
  // Nothing is read again with each letter, and the rows keep their order.
  const shownText = edited?.before ?? text
  const file = useMemo(
    () => readTableFile(path, shownText, { isGenerating, opened: origin.text }),
    [path, shownText, isGenerating, origin]
  )
  const { writing } = file
  const table = useFileTable(file.data)

  const select = (next: RowSelection) => setChosen({ origin, selection: next })
  const changeRows = (change: () => void) => {
    setOpened(null)
    select(noSelection)
    change()
  }
  const changeColumns = (changed: string) => {
    table.resetSorting(true)
    table.resetColumnFilters(true)
    changeRows(() => history.change(changed))
  }
  const selectedCells = () =>
    table
      .getRowModel()
      .rows.filter(({ id }) => selection.selected[id])
      .map(({ original }) => original.cells)
  const write = ({ before, step, ...cell }: EditedCell, typed: string) => {
    const isBack = typed === textAt(file, cell)
    history.change(isBack ? before : cell.write(typed), step)
  }

  return {
    /** As it was before the open field changed it. */
    file,
    table,
    active,
    edited,
    selection,
    textAt: (place: CellPlace) => textAt(file, place),
    setActive,
    /** Opens a cell's field, with its text or with what was just typed in its place. */
    edit: (place: CellPlace, typed?: string) => {
      const cell: EditedCell = {
        ...place,
        text: typed ?? textAt(file, place),
        before: text,
        write: openCell(writing, text, place),
        step: {}
      }
      setActive(place)
      setOpened({ origin, cell })
      if (typed !== undefined) write(cell, typed)
    },
    /** What the open field holds now. */
    write: (typed: string) => edited && write(edited, typed),
    closeField: () => setOpened(null),
    cancelField: () => {
      if (edited) history.cancel(edited.step)
      setOpened(null)
    },
    /** Without a field. */
    setText: (place: CellPlace, changed: string) => {
      history.change(openCell(writing, text, place)(changed))
    },
    /** Writes cells that were copied over those from this one on, as the grid shows them now. */
    paste: ({ row, column }: CellPlace, texts: readonly (readonly string[])[]) => {
      const shown = [0, ...table.getRowModel().rows.map(({ original }) => original.index + 1)]
      const start = shown.indexOf(row)
      const rows = texts.map((_, line) => shown[start + line] ?? null)
      if (rows.includes(null)) table.resetColumnFilters(true)
      history.change(fillCells(writing, text, file.data.columns.length, { rows, column, texts }))
    },
    /** As spreadsheets take them: the selected rows, or a single cell. */
    copy: (place: CellPlace): string => {
      const selected = selectedCells()
      return writeClipboardCells(selected.length > 0 ? selected : [[textAt(file, place)]])
    },
    selectedCells,
    clickRow: (rowIndex: number, event: { readonly shiftKey: boolean }) => {
      const ids = table.getRowModel().rows.map(({ id }) => id)
      select(selectRows(selection, ids, rowIndex, event))
    },
    clearSelection: () => select(noSelection),
    addRow: () => {
      const { columns, rows } = file.data
      table.resetColumnFilters(true)
      changeRows(() => history.change(addRows(writing, text, columns.length, [[]])))
      setActive({ row: rows.length + 1, column: 0 })
    },
    removeSelectedRows: () => {
      const rows = new Set(Object.keys(selection.selected).map((id) => Number(id) + 1))
      changeRows(() => history.change(removeRows(writing, text, rows)))
    },
    insertColumn: (index: number) => {
      changeColumns(insertColumn(writing, text, index))
      setActive({ row: 0, column: index })
    },
    removeColumn: (index: number) => changeColumns(removeColumn(writing, text, index)),
    undo: () => changeRows(history.undo),
    redo: () => changeRows(history.redo)
  }
}

function textAt({ data: { columns, rows } }: TableFile, { row, column }: CellPlace): string {
  return (row === 0 ? columns[column]?.name : rows[row - 1]?.[column]) ?? ""
}
