export const ROW_HEIGHT_PX = 28

/** Scrolls to a cell as little as possible. Its row may not be drawn yet, but has its place. */
export function showPlace(box: HTMLElement, place: number, column: number): void {
  const top = (place - 1) * ROW_HEIGHT_PX
  // The header stays over the rows.
  const lowest = top + 2 * ROW_HEIGHT_PX - box.clientHeight
  if (place > 0) box.scrollTop = Math.max(lowest, Math.min(box.scrollTop, top))
  const cell = box.querySelector(`[data-place="${place}"] > [data-column="${column}"]`)
  cell?.scrollIntoView({ block: "nearest", inline: "nearest" })
}
