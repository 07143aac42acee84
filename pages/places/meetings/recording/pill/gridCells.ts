/** Counted from the top left. */
export interface CellPosition {
  readonly column: number
  readonly row: number
}

export interface GridSize {
  /** In pixels. */
  readonly cellSize: number
  readonly columnCount: number
  readonly rowCount: number
}

/** Its first and last cells are part of it. */
export interface TextBoundingBox {
  readonly columnStart: number
  readonly columnEnd: number
  readonly rowStart: number
  readonly rowEnd: number
}

/** Cells are numbered row by row. */
export const toCellId = (columnCount: number, { column, row }: CellPosition): number =>
  row * columnCount + column

/** Texts stand centred on their anchor, and right-aligned ones to the left of it. */
export function getTextElementLayoutRect({
  offsetLeft,
  offsetTop,
  offsetWidth: width,
  offsetHeight: height,
  dataset
}: HTMLElement) {
  // Layout offsets leave out the CSS translate, so the shift that MeetingPillText applies in its
  // style is worked out here once more. The two have to agree, or tiles would keep clear of the
  // wrong cells.
  const isRightAligned = dataset["meetingPillTextAlign"] === "right"
  const left = isRightAligned ? offsetLeft - width : offsetLeft
  return { left, top: offsetTop - height / 2, width, height }
}

/**
 * Turns a text's place in pixels into the cells it touches, even partly. With cells of 16, a text
 * from 40 to 96 covers columns 2 to 5.
 */
export function getTextBoundingBox({
  cellSize,
  columnCount,
  element,
  rowCount
}: GridSize & { readonly element: HTMLElement }): TextBoundingBox {
  const { left, top, width, height } = getTextElementLayoutRect(element)
  const first = (edge: number, count: number) => clampCell(Math.floor(edge / cellSize), count)
  // An edge that lies right on a line belongs to the cell before it: 96 / 16 - 1 gives 5, where
  // rounding down alone would take in column 6 as well.
  const last = (edge: number, count: number) => clampCell(Math.ceil(edge / cellSize) - 1, count)
  return {
    columnStart: first(left, columnCount),
    columnEnd: last(left + width, columnCount),
    rowStart: first(top, rowCount),
    rowEnd: last(top + height, rowCount)
  }
}

/**
 * What reaches beyond the grid counts as its outermost cell. In 20 columns, -2 becomes 0 and 23
 * becomes 19.
 */
const clampCell = (cell: number, count: number): number => Math.max(0, Math.min(cell, count - 1))

/** The cells under texts, where no tile may go. */
export function getReservedCellIds({
  columnCount,
  textBoundingBoxes
}: {
  readonly columnCount: number
  readonly textBoundingBoxes: readonly TextBoundingBox[]
}): readonly number[] {
  // Boxes may overlap, and a cell under two texts is still listed once.
  const ids = new Set<number>()
  for (const { columnStart, columnEnd, rowStart, rowEnd } of textBoundingBoxes) {
    for (let row = rowStart; row <= rowEnd; row += 1) {
      for (let column = columnStart; column <= columnEnd; column += 1) {
        ids.add(toCellId(columnCount, { column, row }))
      }
    }
  }
  return [...ids].toSorted((a, b) => a - b)
}

/**
 * Only what is read of a pointer event, so that a plain object with these fields will do too.
 */
interface PointerPlace {
  readonly clientX: number
  readonly clientY: number
  readonly currentTarget: Element
}

/** Null beside the grid. */
export function getCellPositionFromPointerEvent({
  cellSize,
  columnCount,
  event: { clientX, clientY, currentTarget },
  rowCount
}: GridSize & { readonly event: PointerPlace }): CellPosition | null {
  // Measured from the element that holds the handler and not from the one under the pointer, as
  // cells are counted from the corner of the whole layer.
  const { left, top } = currentTarget.getBoundingClientRect()
  const column = Math.floor((clientX - left) / cellSize)
  const row = Math.floor((clientY - top) / cellSize)
  const isInside = column >= 0 && column < columnCount && row >= 0 && row < rowCount
  return isInside ? { column, row } : null
}

/** A fast pointer skips cells: these lie on its way, after Bresenham. */
export function interpolateGridCellPositions({
  startCell,
  endCell
}: {
  readonly startCell: CellPosition
  readonly endCell: CellPosition
}): readonly CellPosition[] {
  const dx = Math.abs(endCell.column - startCell.column)
  const dy = Math.abs(endCell.row - startCell.row)
  const columnStep = Math.sign(endCell.column - startCell.column)
  const rowStep = Math.sign(endCell.row - startCell.row)
  // The start is part of the line, so two equal cells give a list of one. Both cells need whole
  // numbers, since the loop ends only when it meets the end cell exactly.
  const cells = [startCell]
  let { column, row } = startCell
  // Tells which direction lags behind. From column 0, row 0 to column 3, row 1 it starts at 2 and
  // goes on to 1, 3 and 2, which gives the rows 0, 0, 1, 1 for the columns 0 to 3.
  let error = dx - dy
  while (column !== endCell.column || row !== endCell.row) {
    // Taken before either step, so that both tests judge the same state. One pass may then change
    // column and row together, which makes the line go diagonally.
    const e2 = 2 * error
    if (e2 > -dy) {
      error -= dy
      column += columnStep
    }
    if (e2 < dx) {
      error += dx
      row += rowStep
    }
    cells.push({ column, row })
  }
  return cells
}
