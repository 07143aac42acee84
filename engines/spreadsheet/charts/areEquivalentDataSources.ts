/*
 * Compares two chart sources by kind, formula and the index and text of their points, leaving out
 * format codes and level names.
 */
import type { ChartDataSource } from "./SpreadsheetChart.ts"

/** Whether two sources name the same cells and hold the same values. */
export function areEquivalentDataSources(
  left: ChartDataSource,
  right: ChartDataSource | undefined
): boolean {
  if (left === right) return true
  if (left.kind !== right?.kind || left.levels.length !== right.levels.length) return false
  if (left.kind === "formula" && right.kind === "formula" && left.formula !== right.formula) {
    return false
  }
  return left.levels.every(({ points }, level) => {
    // The level counts were found equal above, so the other side has this level.
    const others = right.levels[level]!.points
    return (
      points.length === others.length &&
      points.every(({ index, value }, at) => {
        const other = others[at]!
        return index === other.index && value === other.value
      })
    )
  })
}
