import type { ShapeRect } from "../renderer/shapeApi.ts"

/**
 * Shares a rectangle out by the values, as tiles that come near to squares. They are laid in rows along the shorter
 * side; a row takes one more tile as long as that makes its worst one squarer.
 */
export function layOutTiles(values: readonly number[], rect: ShapeRect): readonly ShapeRect[] {
  const order = Array.from(values.keys()).toSorted((a, b) => values[b]! - values[a]!)
  const tiles = values.map((): ShapeRect => ({ x: rect.x, y: rect.y, width: 0, height: 0 }))
  let rest = rect
  let sum = values.reduce((total, value) => total + value, 0)
  let at = 0
  while (at < order.length && sum > 0) {
    const side = Math.min(rest.width, rest.height)
    const scale = (rest.width * rest.height) / sum
    let end = at + 1
    let rowSum = values[order[at]!]!
    let worst = worstRatio(rowSum, rowSum, rowSum, side, scale)
    while (end < order.length) {
      const value = values[order[end]!]!
      const next = worstRatio(rowSum + value, value, values[order[at]!]!, side, scale)
      if (next > worst) break
      worst = next
      rowSum += value
      end++
    }
    rest = layOutRow(order.slice(at, end), values, { rest, rowSum, sum, tiles })
    sum -= rowSum
    at = end
  }
  return tiles
}

/** How far the longest or the shortest tile of a row is from a square. */
function worstRatio(sum: number, least: number, most: number, side: number, scale: number): number {
  const depth = (sum * scale) / side
  const ratioOf = (value: number) => {
    const length = (value * scale) / depth
    return Math.max(length / depth, depth / length)
  }
  return Math.max(ratioOf(least), ratioOf(most))
}

interface Row {
  readonly rest: ShapeRect
  readonly rowSum: number
  readonly sum: number
  readonly tiles: ShapeRect[]
}

/** Gives what is left of the rectangle. */
function layOutRow(
  row: readonly number[],
  values: readonly number[],
  { rest, rowSum, sum, tiles }: Row
): ShapeRect {
  const { x, y, width, height } = rest
  const isColumn = width >= height
  const depth = (isColumn ? width : height) * (rowSum / sum)
  let along = 0
  for (const place of row) {
    const length = (isColumn ? height : width) * (values[place]! / rowSum)
    tiles[place] = isColumn
      ? { x, y: y + along, width: depth, height: length }
      : { x: x + along, y, width: length, height: depth }
    along += length
  }
  return isColumn
    ? { x: x + depth, y, width: Math.max(0, width - depth), height }
    : { x, y: y + depth, width, height: Math.max(0, height - depth) }
}
