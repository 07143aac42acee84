/** Sizes are in pixels. */
export interface ResizableColumn {
  readonly id: string
  readonly size: number
  readonly minSize: number
  readonly maxSize: number
  readonly canResize: boolean
}

/** Less than this is nothing: sums of fractions seldom come to 0. */
const EPSILON = 0.01

/**
 * Makes the columns together wider by `delta`, or narrower where it is negative, each by the same as far as
 * it goes. Gives the changes of those that took part; what none of them can take is left out.
 */
export function distributeDeltaEvenly(
  columns: readonly ResizableColumn[],
  sizes: ReadonlyMap<string, number>,
  delta: number
): Map<string, number> {
  const direction = delta > 0 ? 1 : -1
  const changes = new Map<string, number>()
  const capacityOf = ({ id, size, minSize, maxSize }: ResizableColumn): number => {
    const current = (sizes.get(id) ?? size) + (changes.get(id) ?? 0)
    return direction > 0 ? maxSize - current : current - minSize
  }
  let remainder = Math.abs(delta)
  let candidates = columns.filter((column) => column.canResize && capacityOf(column) > EPSILON)
  while (remainder > EPSILON && candidates.length > 0) {
    const share = remainder / candidates.length
    for (const column of candidates) {
      const taken = Math.min(share, capacityOf(column))
      changes.set(column.id, (changes.get(column.id) ?? 0) + taken * direction)
      remainder -= taken
    }
    candidates = candidates.filter((column) => capacityOf(column) > EPSILON)
  }
  return changes
}
