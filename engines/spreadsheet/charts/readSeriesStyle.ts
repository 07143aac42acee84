import {
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  parseColorElement,
  type SourceColor,
  type XmlNode
} from "../../office-files/index.ts"
import { readWholeNumber } from "./readDataSource.ts"
import type { ChartSeriesStyle } from "./SpreadsheetChart.ts"

export function readSeriesStyle(series: XmlNode): ChartSeriesStyle {
  const properties = getChild(series, "spPr")
  const marker = getChild(getChild(series, "marker"), "spPr")
  return {
    // Points without a line have the colour of their marks.
    fill: fillOf(properties) ?? fillOf(marker),
    line: solidFillOf(getChild(properties, "ln"))
  }
}

/** Bars that nobody sees lift others up. */
const UNSEEN: SourceColor = {
  kind: "srgb",
  hex: "FFFFFF",
  transforms: [{ kind: "alpha", value: 0 }]
}

const fillOf = (properties: XmlNode | undefined): SourceColor | undefined =>
  hasChild(properties, "noFill") ? UNSEEN : solidFillOf(properties)

const solidFillOf = (properties: XmlNode | undefined): SourceColor | undefined =>
  parseColorElement(getChild(properties, "solidFill"))

/** By index. Nothing when all points have the colour of their series. */
export function readPointFills(series: XmlNode): ReadonlyMap<number, SourceColor> | undefined {
  const fills = getChildArray(series, "dPt").flatMap((point) => {
    const index = readWholeNumber(getAttr(getChild(point, "idx"), "val") ?? getAttr(point, "idx"))
    const fill = readSeriesStyle(point).fill
    return index === undefined || !fill ? [] : [[index, fill] as const]
  })
  return fills.length > 0 ? new Map(fills) : undefined
}
