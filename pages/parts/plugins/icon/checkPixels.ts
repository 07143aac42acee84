import { PLUGIN_ICON_PIXELS } from "./PluginIconRecord.ts"

/** What is wrong with a pixel icon, in words for its author. */
export class PluginIconError extends Error {
  override readonly name = "PluginIconError"
}

const rule =
  `"pixels" must be ${PLUGIN_ICON_PIXELS} rows of ${PLUGIN_ICON_PIXELS} characters, ` +
  "each . (nothing), P (paper), F (fill) or O (outline)"

/** The rows of a pixel icon that obeys the rules. Throws a `PluginIconError` for any other. */
export function checkPixels(pixels: unknown): string[] {
  if (!Array.isArray(pixels)) throw new PluginIconError(`${rule}.`)
  if (pixels.length !== PLUGIN_ICON_PIXELS) {
    const rows = `${pixels.length} row${pixels.length === 1 ? "" : "s"}`
    throw new PluginIconError(`${rule}; it has ${rows}.`)
  }
  const rows = pixels.map(checkRow)
  if (!rows.some((row) => /[PFO]/.test(row))) {
    throw new PluginIconError('"pixels" draws nothing: paint some pixels with O, F or P.')
  }
  return rows
}

function checkRow(row: unknown, index: number): string {
  const problem = findRowProblem(row)
  if (problem) throw new PluginIconError(`${rule}; row ${index + 1} ${problem}.`)
  return row as string
}

function findRowProblem(row: unknown): string | undefined {
  if (typeof row !== "string") return "is not a string"
  const stray = /[^.PFO]/u.exec(row)?.[0]
  if (stray !== undefined) return `has "${stray}"`
  return row.length === PLUGIN_ICON_PIXELS ? undefined : `has ${row.length}`
}
