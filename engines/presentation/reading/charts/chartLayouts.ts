/*
 * Reads where things are placed: manual layouts, the spacing of bars, and how far a data label was
 * moved.
 */
import { getChild, withoutUndefined, type XmlNode } from "../../../office-files/index.ts"
import type { ChartBarLayout, ChartDataLabel, ChartManualLayout, LayoutMode } from "./ChartModel.ts"
import { childNumber, childVal } from "./chartNumbers.ts"

export function parseManualLayout(
  manualLayout: XmlNode | undefined
): ChartManualLayout | undefined {
  if (manualLayout === undefined) return undefined
  // Anything but "edge", a missing element included, counts as "factor"; likewise the target is
  // "outer" unless "inner" is written.
  const mode = (name: string): LayoutMode =>
    childVal(manualLayout, name) === "edge" ? "edge" : "factor"
  const target: ChartManualLayout["target"] =
    childVal(manualLayout, "layoutTarget") === "inner" ? "inner" : "outer"
  return withoutUndefined({
    target,
    xMode: mode("xMode"),
    yMode: mode("yMode"),
    wMode: mode("wMode"),
    hMode: mode("hMode"),
    x: childNumber(manualLayout, "x"),
    y: childNumber(manualLayout, "y"),
    w: childNumber(manualLayout, "w"),
    h: childNumber(manualLayout, "h")
  })
}

export function parseBarLayout(barChart: XmlNode | undefined): ChartBarLayout {
  // Other groupings, such as "clustered", are left undefined.
  const grouping = childVal(barChart, "grouping")
  return withoutUndefined({
    grouping: grouping === "stacked" || grouping === "percentStacked" ? grouping : undefined,
    gapWidth: childNumber(barChart, "gapWidth"),
    overlap: childNumber(barChart, "overlap")
  })
}

/** How far an author moved a label. */
export function pointLabelOffset(label: XmlNode | undefined): ChartDataLabel["offset"] {
  const manual = getChild(getChild(label, "layout"), "manualLayout")
  if (manual === undefined) return undefined
  // An "edge" coordinate is a position, not a distance, so it can't be given as an offset.
  if (childVal(manual, "xMode") === "edge" || childVal(manual, "yMode") === "edge") return undefined
  const x = distance(manual, "x")
  const y = distance(manual, "y")
  // A move of nothing counts as no move. With x 0.05 and no y, the offset is { x: 0.05, y: 0 }.
  if (x === undefined || y === undefined || (x === 0 && y === 0)) return undefined
  return { x, y }
}

/**
 * A coordinate that isn't written is 0, but one that is no number is undefined and voids the whole
 * offset.
 */
function distance(manual: XmlNode, name: string): number | undefined {
  return childVal(manual, name) === undefined ? 0 : childNumber(manual, name)
}
