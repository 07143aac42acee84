export interface IdentifiedText {
  readonly id: number
  readonly text: string
}

/**
 * Rows of the new texts. A text keeps its row when others come or go, and a row its place when its
 * text changes: so an open field never ends up in another text's row.
 */
export function keepRowIds(
  rows: readonly IdentifiedText[],
  items: readonly string[]
): readonly IdentifiedText[] {
  const idsByText = new Map<string, number[]>()
  for (const { id, text } of rows) {
    const ids = idsByText.get(text)
    if (ids) ids.push(id)
    else idsByText.set(text, [id])
  }
  const kept = items.map((text) => idsByText.get(text)?.shift())
  const taken = new Set(kept)
  let nextId = Math.max(-1, ...rows.map(({ id }) => id)) + 1
  return items.map((text, index) => {
    const before = rows[index]?.id
    const isFree = rows.length === items.length && before !== undefined && !taken.has(before)
    return { text, id: kept[index] ?? (isFree ? before : nextId++) }
  })
}
