/*
 * Builds a tree of named fields from the first series, provided it has categories. One pass over
 * the values carries outer names downwards, drops what can't take up an area, and hangs each
 * remaining value under the groups of its outer names, which are made when first needed.
 */
import { type ChartSeries, isCategorySeries } from "../charts/SpreadsheetChart.ts"
import {
  readFiniteNumber,
  readSpreadsheetChartDataPoints,
  readSpreadsheetChartDataSourceValues
} from "./readDataSourceValues.ts"

export interface TreemapField {
  readonly name: string
  readonly value?: number
  readonly children?: TreemapField[]
}

/** Each level of the categories holds the one before it, which the file has from the inside out. */
export function createSpreadsheetTreemapChartData(
  series: readonly ChartSeries[]
): readonly TreemapField[] | undefined {
  const [only] = series
  if (!only || !isCategorySeries(only)) return undefined
  const values = readSpreadsheetChartDataSourceValues(only.values) ?? []
  const levels = (only.categories?.levels ?? [])
    .toReversed()
    .map(({ points }) => readSpreadsheetChartDataPoints(points))
  const roots: TreemapField[] = []
  const groups = new Map<string, TreemapField[]>()
  /** An outer name stands once, before all that it holds. */
  const current = levels.map(() => "")
  for (const [place, text] of values.entries()) {
    for (const [level, names] of levels.entries()) {
      const name = names[place] ?? ""
      if (name === "") continue
      current[level] = name
      // A new outer name ends the inner ones of the rows before. With outer names Fruit, blank,
      // Nuts, the second row still lies in Fruit, while the third begins without an inner name.
      current.fill("", level + 1)
    }
    const value = readFiniteNumber(text)
    if (value === undefined || value <= 0) continue
    const path = current.filter((name) => name !== "")
    let fields = roots
    for (const depth of path.slice(0, -1).keys()) {
      // The key is the whole path, so equal names under different parents stay apart.
      const key = JSON.stringify(path.slice(0, depth + 1))
      let inside = groups.get(key)
      if (!inside) {
        inside = []
        groups.set(key, inside)
        fields.push({ name: path[depth]!, children: inside })
      }
      fields = inside
    }
    fields.push({ name: path.at(-1) ?? String(place + 1), value })
  }
  return roots.length > 0 ? roots : undefined
}
