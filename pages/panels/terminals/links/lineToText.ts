/*
 * Turns one buffer row into a string, with a table that leads from each string index back to a
 * column.
 */
import type { IBufferLine } from "@xterm/xterm"
import { cellText } from "../selection/cellText.ts"

export interface LineText {
  readonly text: string
  /** For each unit of the text, its column. */
  readonly colOf: readonly number[]
}

export function lineToText(line: IBufferLine): LineText {
  let text = ""
  const colOf: number[] = []
  for (let col = 0; col < line.length; col++) {
    const cell = line.getCell(col)
    const shown = cell ? cellText(cell) : ""
    text += shown
    // A cell of two UTF-16 units pushes its column twice, so indexes from a regex match still fit.
    for (let unit = 0; unit < shown.length; unit++) colOf.push(col)
  }
  return { text, colOf }
}
