import type { Side } from "./parseArchitecture.ts"

/** That one item stands at a side of another. */
export interface Neighbours {
  readonly from: number
  readonly to: number
  /** Where the edge leaves the first item, and where it enters the second. */
  readonly fromSide: Side
  readonly toSide: Side
}

export interface GridPlace {
  readonly column: number
  readonly row: number
}

const steps: Readonly<Record<Side, GridPlace>> = {
  L: { column: -1, row: 0 },
  R: { column: 1, row: 0 },
  T: { column: 0, row: -1 },
  B: { column: 0, row: 1 }
}

/**
 * Gives each item a place on a grid, next to its neighbours on the sides that their edges name. What finds its
 * place taken goes on in the same direction; parts without an edge between them stand side by side.
 */
export function placeOnGrid(
  count: number,
  neighbours: readonly Neighbours[]
): readonly GridPlace[] {
  const near: (readonly [item: number, step: GridPlace])[][] = Array.from(
    { length: count },
    () => []
  )
  for (const { from, to, fromSide, toSide } of neighbours) {
    const [a, b] = [steps[fromSide], steps[toSide]]
    // From the right side to the top side means right and down.
    const step = {
      column: Math.sign(a.column - b.column),
      row: Math.sign(a.row - b.row)
    }
    near[from]!.push([to, step])
    near[to]!.push([from, { column: -step.column, row: -step.row }])
  }
  const places: GridPlace[] = []
  const key = ({ column, row }: GridPlace) => `${column} ${row}`
  let nextColumn = 0
  for (let start = 0; start < count; start++) {
    if (places[start]) continue
    const part: number[] = [start]
    // Each part is laid out around its first item, and then moved beside the others.
    const own = new Map<number, GridPlace>([[start, { column: 0, row: 0 }]])
    const ownTaken = new Set([key({ column: 0, row: 0 })])
    for (const item of part) {
      const centre = own.get(item)!
      /** How far each direction is taken, for an item with many neighbours. */
      const reached = new Map<string, GridPlace>()
      for (const [other, step] of near[item]!) {
        if (own.has(other)) continue
        const move = step.column === 0 && step.row === 0 ? { column: 1, row: 0 } : step
        let place = reached.get(key(move)) ?? centre
        do {
          place = { column: place.column + move.column, row: place.row + move.row }
        } while (ownTaken.has(key(place)))
        reached.set(key(move), place)
        own.set(other, place)
        ownTaken.add(key(place))
        part.push(other)
      }
    }
    const columns = [...own.values()].map(({ column }) => column)
    const shift = nextColumn - Math.min(...columns)
    for (const [item, { column, row }] of own) {
      places[item] = { column: column + shift, row }
    }
    nextColumn += Math.max(...columns) - Math.min(...columns) + 1
  }
  return places
}
