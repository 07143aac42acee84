/** Of Calibri in 11 points, which most workbooks have. */
export const DEFAULT_DIGIT_WIDTH = 7
/** 15 points. */
export const DEFAULT_ROW_HEIGHT = 20
const MAX_DEFAULT_COLUMN_WIDTH = 512

export const pointsToPixels = (points: number): number => Math.round((points * 96) / 72)

/** Widths are written in digits of the workbook's font, with the room beside them. */
export function columnWidthToPixels(width: number, digitWidth = DEFAULT_DIGIT_WIDTH): number {
  return Math.trunc(((256 * width + Math.trunc(128 / digitWidth)) / 256) * digitWidth)
}

/** Of a sheet that names no width: room for so many digits, in steps of eight pixels. */
export function defaultColumnWidth(digitWidth = DEFAULT_DIGIT_WIDTH, digits = 8): number {
  const padding = 2 * Math.ceil(digitWidth / 4) + 1
  return Math.min(MAX_DEFAULT_COLUMN_WIDTH, 8 * Math.ceil((digits * digitWidth + padding) / 8))
}
