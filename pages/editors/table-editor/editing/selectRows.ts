export interface RowSelection {
  readonly selected: Readonly<Record<string, true>>
  /** Of the row that was last clicked without Shift, in the order of the grid. */
  readonly anchor: number | null
}

export const noSelection: RowSelection = { selected: {}, anchor: null }

/** After a click on a row. `ids`: of all rows, as the grid shows them now. */
export function selectRows(
  { selected, anchor }: RowSelection,
  ids: readonly string[],
  rowIndex: number,
  { shiftKey }: { readonly shiftKey: boolean }
): RowSelection {
  if (shiftKey && anchor !== null) {
    const range = ids.slice(Math.min(anchor, rowIndex), Math.max(anchor, rowIndex) + 1)
    const added = Object.fromEntries(range.map((id) => [id, true as const]))
    return { selected: { ...selected, ...added }, anchor }
  }
  const id = ids[rowIndex]
  if (id === undefined) return { selected, anchor }
  const { [id]: wasSelected, ...others } = selected
  return { selected: wasSelected ? others : { ...selected, [id]: true }, anchor: rowIndex }
}
