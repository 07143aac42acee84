/*
 * Translates between the cells the editor knows, by row number in the file, and the places they
 * have on screen after sorting and filtering. Place and column are derived from the editor's
 * active cell at each render; keys and presses work out a target from them or from the element
 * hit, and hand it back to the editor. A press comes before the click of the same gesture, so the
 * cell is already active when a click sorts or opens a menu. Only the open column menu is state of
 * this hook.
 */
import { useEffect, useState, type KeyboardEvent, type MouseEvent, type RefObject } from "react"
import { runsRightToLeft } from "../../../base/design-system/index.ts"
import type { CellPlace } from "../editing/changeTable.ts"
import type { TableEditor } from "../editing/useTableEditor.ts"
import type { OpenColumnMenu } from "./ColumnMenu.tsx"
import { commandOf } from "./commandOf.ts"
import { ROW_HEIGHT_PX, showPlace } from "./showPlace.ts"

export interface GridOptions {
  readonly editor: TableEditor
  readonly box: RefObject<HTMLElement | null>
  readonly gridRef: RefObject<HTMLTableElement | null>
  /** Of the element that shows the active cell. */
  readonly activeId: string
  readonly columnCount: number
  readonly onSave: (() => void) | undefined
}

/** Where somebody is in the grid, and what their keys and clicks do there. */
export function useGrid({ editor, box, gridRef, activeId, columnCount, onSave }: GridOptions) {
  const [menu, setMenu] = useState<OpenColumnMenu | null>(null)
  const { active, table } = editor
  const { rows } = table.getRowModel()

  /** In the grid's order: 0 is the header. */
  const placeOf = ({ row }: CellPlace): number => {
    if (row === 0) return 0
    // A row that is filtered out gives -1 + 1 = 0, which must not pass for the header: the first
    // shown row stands in, or the header if none is left.
    const place = rows.findIndex(({ original }) => original.index === row - 1) + 1
    return place || Math.min(1, rows.length)
  }
  const cellAt = (place: number, column: number): CellPlace => ({
    row: place === 0 ? 0 : rows[place - 1]!.original.index + 1,
    column
  })
  const place = active && placeOf(active)
  const column = Math.min(active?.column ?? 0, columnCount - 1)
  // Runs also when a sorting moves the active row, since its place then changes.
  useEffect(() => {
    if (place !== null && box.current) showPlace(box.current, place, column)
  }, [box, place, column])

  const focus = () => gridRef.current?.focus({ preventScroll: true })
  const move = (rowSteps: number, columnSteps: number) => {
    // Steps may be infinite: with 40 rows, Infinity ends at place 40 and -Infinity at the header,
    // 0.
    const nextPlace = clamp((place ?? 0) + rowSteps, rows.length)
    editor.setActive(cellAt(nextPlace, clamp(column + columnSteps, columnCount - 1)))
  }
  const openMenu = (menuColumn: number, header: Element) => {
    const { left, right, bottom } = header.getBoundingClientRect()
    setMenu({ column: menuColumn, x: runsRightToLeft(header) ? right : left, y: bottom })
  }

  const pressKey = (event: KeyboardEvent<HTMLTableElement>) => {
    const grid = event.currentTarget
    // An open field has keys of its own.
    if (event.target !== grid || place === null) return
    // A box 560 px high holds 20 rows and gives a page of 18; a very low box still moves by 1.
    const page = Math.max(1, Math.floor(box.current!.clientHeight / ROW_HEIGHT_PX) - 2)
    const command = commandOf(event, runsRightToLeft(grid), page)
    if (!command) return
    event.preventDefault()
    const cell = cellAt(place, column)
    if (typeof command !== "string") move(...command)
    else if (command === "save") onSave?.()
    else if (command === "undo") editor.undo()
    else if (command === "redo") editor.redo()
    else if (command === "clear") editor.setText(cell, "")
    else if (command === "type") editor.edit(cell, event.key)
    else if (command === "select") {
      if (place > 0) editor.clickRow(place - 1, { shiftKey: false })
    } else if (command === "open" && place === 0) {
      openMenu(column, document.getElementById(activeId) ?? grid)
    } else editor.edit(cell)
  }

  /** A field that is open loses the focus, and what was written there is done. */
  const press = ({ target }: MouseEvent) => {
    if (closest(target, "textarea")) return
    const cell = closest(target, "[data-column]")
    // Focusing first matters on the first press: the grid's focus handler picks a default cell,
    // which the pressed one then replaces.
    if (cell || editor.edited || closest(target, "th[data-number]")) focus()
    if (!cell) return
    if (cell.matches("td")) editor.clearSelection()
    editor.setActive(cellAt(placeIn(cell), Number(cell.dataset.column)))
  }
  const click = (event: MouseEvent) => {
    const number = closest(event.target, "th[data-number]")
    if (number) editor.clickRow(placeIn(number) - 1, event)
    const header = closest(event.target, "thead [data-column]")
    if (!header || closest(event.target, "textarea")) return
    const clicked = Number(header.dataset.column)
    // What opens the menu lies inside the header cell, so it is looked for before sorting.
    if (closest(event.target, "[data-menu]")) openMenu(clicked, header)
    else table.getAllLeafColumns()[clicked]?.toggleSorting()
  }

  return { place, column, cellAt, menu, setMenu, focus, move, pressKey, press, click }
}

const clamp = (value: number, highest: number): number => Math.max(0, Math.min(value, highest))

const closest = (target: EventTarget, selector: string): HTMLElement | null =>
  target instanceof Element ? target.closest<HTMLElement>(selector) : null

/**
 * Reads the place from the direct parent, so a cell must be a child of its row.
 */
const placeIn = (cell: HTMLElement): number => Number(cell.parentElement!.dataset.place)
