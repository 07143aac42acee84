export interface Rectangle {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/**
 * Shares a rectangle out by value, in fields that are as near to squares as they can be. A value of 0 gets
 * none. Large fields come first, along the shorter side of what is left.
 */
export function fillRectangle(
  values: readonly number[],
  area: Rectangle
): readonly (Rectangle | undefined)[] {
  const fields: (Rectangle | undefined)[] = values.map(() => undefined)
  const sorted = [...values.keys()]
    .filter((index) => values[index]! > 0)
    .toSorted((a, b) => values[b]! - values[a]! || a - b)
  let left = sorted.reduce((sum, index) => sum + values[index]!, 0)
  let { x, y, width, height } = area
  for (let start = 0; start < sorted.length;) {
    const scale = (width * height) / left
    const side = Math.min(width, height)
    let end = start + 1
    let sum = values[sorted[start]!]!
    // The row grows as long as that makes its fields squarer.
    while (end < sorted.length) {
      const more = sum + values[sorted[end]!]!
      const [largest, smallest] = [values[sorted[start]!]!, values[sorted[end]!]!]
      const last = values[sorted[end - 1]!]!
      if (ratio(largest, last, sum, scale, side) < ratio(largest, smallest, more, scale, side))
        break
      sum = more
      end++
    }
    const depth = side > 0 ? (sum * scale) / side : 0
    let at = 0
    for (const index of sorted.slice(start, end)) {
      const length = (values[index]! / sum) * side
      fields[index] =
        width >= height
          ? { x, y: y + at, width: depth, height: length }
          : { x: x + at, y, width: length, height: depth }
      at += length
    }
    if (width >= height) {
      x += depth
      width -= depth
    } else {
      y += depth
      height -= depth
    }
    left -= sum
    start = end
  }
  return fields
}

/** Of the longer to the shorter side, for the worst field of a row. */
function ratio(
  largest: number,
  smallest: number,
  sum: number,
  scale: number,
  side: number
): number {
  const area = (sum * scale) ** 2
  return Math.max((side * side * largest * scale) / area, area / (side * side * smallest * scale))
}
