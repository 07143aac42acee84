/** How far from the top of their list rows stand, in pixels. */
export type RowPlaces = ReadonlyMap<HTMLElement, number>

/**
 * Tells where the rows of a list stood, and where they stand now that some have come, gone or changed order. It watches
 * the list itself: a row that only moved is not drawn anew, so it could not know.
 */
export function watchRowPlaces(
  list: HTMLElement,
  isRow: (element: HTMLElement) => boolean,
  onChange: (before: RowPlaces, now: RowPlaces) => void
): () => void {
  const readPlaces = (): RowPlaces =>
    new Map(([...list.children] as HTMLElement[]).filter(isRow).map((row) => [row, row.offsetTop]))
  let places = readPlaces()
  const changes = new MutationObserver(() => {
    const before = places
    places = readPlaces()
    onChange(before, places)
  })
  changes.observe(list, { childList: true })
  const resizes = new ResizeObserver(() => {
    places = readPlaces()
  })
  resizes.observe(list)
  return () => {
    changes.disconnect()
    resizes.disconnect()
  }
}
