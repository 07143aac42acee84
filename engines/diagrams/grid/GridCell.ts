/** A cell of a grid, which may hold a grid itself. */
export interface GridCell {
  /** Its number, by which its container is found. */
  readonly index: number
  /** How many columns were asked for; 0 or less for one row. */
  readonly columns: number
  readonly children: readonly GridCell[]
  /** How many columns it asks for, and after the layout how many it got. */
  span: number
  /** Takes room and draws nothing. */
  readonly space: boolean
  /** The height of the band above its own grid. */
  readonly head: number
  /** Its natural size, its final size, and its middle. */
  nw: number
  nh: number
  w: number
  h: number
  x: number
  y: number
  col: number
  row: number
  /** Of its own grid: the columns in use and the heights of the rows. */
  cols: number
  heights: readonly number[]
  /** What is added after a row or a column, by its index. */
  rowGaps: readonly number[]
  colGaps: readonly number[]
}

/** All grids begin with it; one whose gap grows gets a list of its own. */
const noGaps: readonly number[] = Object.freeze([])

export const makeGridCell = (parts: Partial<GridCell> & Pick<GridCell, "index">): GridCell => ({
  columns: 0,
  children: [],
  span: 1,
  space: false,
  head: 0,
  nw: 0,
  nh: 0,
  w: 0,
  h: 0,
  x: 0,
  y: 0,
  col: 0,
  row: 0,
  cols: 0,
  heights: [],
  rowGaps: noGaps,
  colGaps: noGaps,
  ...parts
})

export const sumGaps = (gaps: readonly number[], from = 0, to = gaps.length): number => {
  let sum = 0
  for (let index = from; index < to; index++) sum += gaps[index] ?? 0
  return sum
}
