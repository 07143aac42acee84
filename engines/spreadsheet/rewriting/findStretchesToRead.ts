import type { RowPlace } from "../cells/XlsxWorksheetReading.ts"
import type { WorksheetIntent } from "./WorksheetIntent.ts"

/** Of a part, in bytes. */
export interface Stretch {
  readonly start: number
  readonly end: number
}

/**
 * What has to be read again of a worksheet part to write edits into it: all but the rows that stay as they are. A row
 * that the sheet lacks will stand before the next one, which counts in its place.
 */
export function findStretchesToRead(
  size: number,
  { cells, rows }: WorksheetIntent,
  rowPlaces: readonly RowPlace[] = []
): readonly Stretch[] {
  const changed = [...cells.keys(), ...rows.keys()].toSorted((one, other) => one - other)
  const stretches = [{ start: 0, end: rowPlaces[0]?.start ?? size }]
  let next = 0
  for (const [index, { row, start, sharesFormulas }] of rowPlaces.entries()) {
    const isReached = changed[next]! <= row
    while (changed[next]! <= row) next++
    const following = rowPlaces[index + 1]
    // Behind the last row comes the rest of the part.
    if (!isReached && !sharesFormulas && following) continue
    const end = following?.start ?? size
    const last = stretches.at(-1)!
    if (last.end === start) last.end = end
    else stretches.push({ start, end })
  }
  return stretches
}
