/*
 * Reads a pie with a second plot from its XML and turns the split rule into the list of point
 * indexes that move over. The rules see the values in the order given, with null as 0, and the
 * size is held between 5 and 200 percent.
 */
import { getAttr, getChild, getChildArray, type XmlNode } from "../../../office-files/index.ts"
import type { ChartSecondPlot } from "./ChartModel.ts"
import { childNumber, childVal, toUnsignedInteger } from "./chartNumbers.ts"

/** In percent. */
const DEFAULT_SIZE = 75

/** Which points leave the pie: the last ones, the small ones, or those that the author chose. */
export function parseSecondPlot(
  ofPieChart: XmlNode,
  values: readonly (number | null)[]
): ChartSecondPlot {
  const limit = childNumber(ofPieChart, "splitPos")
  const total = values.reduce<number>((sum, value) => sum + Math.max(0, value ?? 0), 0)
  const chosen = new Set(
    getChildArray(getChild(ofPieChart, "custSplit"), "secondPiePt").map((point) =>
      toUnsignedInteger(getAttr(point, "val"))
    )
  )
  const belongs = (value: number, index: number): boolean => {
    switch (childVal(ofPieChart, "splitType")) {
      case "cust":
        return chosen.has(index)
      case "val":
        return value < (limit ?? 0)
      case "percent":
        return (100 * value) / total < (limit ?? 0)
      default:
        // Without a limit the last third leaves, rounded up: 7 points give 7 - 3 = 4, so indexes
        // 4, 5 and 6 go.
        return index >= values.length - (limit ?? Math.ceil(values.length / 3))
    }
  }
  return {
    type: childVal(ofPieChart, "ofPieType") === "bar" ? "bar" : "pie",
    pointIndexes: values.flatMap((value, index) => (belongs(value ?? 0, index) ? [index] : [])),
    size: Math.min(200, Math.max(5, childNumber(ofPieChart, "secondPieSize") ?? DEFAULT_SIZE))
  }
}
