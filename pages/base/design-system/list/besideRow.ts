import { canTakeFocus } from "../focus/findFocusable.ts"
import { isFocusLost } from "../focus/isFocusLost.ts"
import { interactiveSelector } from "./isInteractiveDescendant.ts"

/** Rows of a list that help the focus on when they go. */
export const rowAttribute = { "data-row": "" }

/**
 * For a control in a row of a list, or the row itself: looks for the same one in the next row, or else in
 * the one before, once the row has gone.
 */
export function controlBesideRow(control: Element): (() => HTMLElement | null) | null {
  const row = control.closest<HTMLElement>("[data-row]")
  const rows = Array.from(row?.parentElement?.querySelectorAll(":scope > [data-row]") ?? [])
  if (!row) return null
  const place = rows.indexOf(row)
  const others = [...rows.slice(place + 1), ...rows.slice(0, place).toReversed()]
  const controlPlace = controlsOf(row).indexOf(control as HTMLElement)
  return () => {
    const other = others.find(({ isConnected }) => isConnected)
    if (row.isConnected || !other) return null
    const controls = controlsOf(other)
    const same = controls.slice(controlPlace, controlPlace + 1)
    return [...same, ...controls].find(canTakeFocus) ?? null
  }
}

/** A `ref` for rows: one that goes with the focus in it, as after "Remove", gives it to the next one. */
export function passFocusOn(row: HTMLElement | null): (() => void) | undefined {
  if (!row) return undefined
  return () => {
    const focused = document.activeElement
    if (!focused || !row.contains(focused)) return
    const findNext = controlBesideRow(focused)
    queueMicrotask(() => {
      if (isFocusLost()) findNext?.()?.focus()
    })
  }
}

/** Also those that the Tab key leaves out: in some lists it stops at one row only. */
function controlsOf(row: Element): readonly HTMLElement[] {
  const controls = row.querySelectorAll<HTMLElement>(interactiveSelector)
  return row instanceof HTMLElement && row.matches(interactiveSelector)
    ? [row, ...controls]
    : [...controls]
}
