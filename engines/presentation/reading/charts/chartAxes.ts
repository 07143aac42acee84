/*
 * Turns the axis elements of a chart's plot area into the chart model's axes and axis titles. The
 * node that categoryAxisNode picks can go to the other category functions, while value axes are
 * parsed from their own nodes. Each parser reads one axis without keeping state, and takes
 * colours, lines and text styles from the colour context it is handed. Flags come out as true or
 * undefined, and numbers that can't serve are left undefined instead of being corrected.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  hasChild,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import { parseChartAreaStyle, parseChartLine } from "./chartAreas.ts"
import { categorySource } from "./chartCaches.ts"
import { parseDisplayUnit, parseDisplayUnitLabel } from "./chartDisplayUnits.ts"
import type {
  ChartAxisTitle,
  ChartCategoryAxis,
  ChartTextStyle,
  ChartType,
  ChartValueAxis
} from "./ChartModel.ts"
import { childFlag, childNumber, childVal, toFlag, toNumber } from "./chartNumbers.ts"
import type { ChartColorContext } from "./chartStyles.ts"
import { titleTextStyle } from "./chartTexts.ts"
import { parseTitleText } from "./chartTitles.ts"

/** Shown until the author writes a title. */
const UNWRITTEN_TITLE = "Axis Title"
/**
 * The attribute "rot" counts this many units to a degree: -5400000 / 60000 gives -90.
 */
const MINUTES_PER_DEGREE = 60000

/** Scatter and bubble charts have two value axes; the one that lies is their category axis. */
export function categoryAxisNode(
  plotArea: XmlNode | undefined,
  chartType: ChartType
): XmlNode | undefined {
  // A category axis wins over a date axis when the plot area has both.
  const axis = getChild(plotArea, "catAx") ?? getChild(plotArea, "dateAx")
  if (axis !== undefined) return axis
  // For other chart types a lone value axis must not pass for a category axis.
  if (chartType !== "scatter" && chartType !== "bubble") return undefined
  const axes = getChildArray(plotArea, "valAx")
  // The lying axis is at the bottom or top; when neither position is written, the first value axis
  // has to do.
  return axes.find((axis) => /^[bt]$/.test(childVal(axis, "axPos") ?? "")) ?? axes[0]
}

/**
 * Gives a format only for numeric categories, since text categories have nothing to format.
 */
export function parseCategoryFormatCode(
  axis: XmlNode | undefined,
  serList: readonly XmlNode[]
): string | undefined {
  const source = categorySource(serList)
  if (!source?.numeric) return undefined
  const numFmt = getChild(axis, "numFmt")
  // An axis without numFmt follows the source, and one whose sourceLinked is missing counts as
  // having its own format.
  const isOwn = numFmt !== undefined && !toFlag(getAttr(numFmt, "sourceLinked"))
  return isOwn ? getAttr(numFmt, "formatCode") : getChildText(source.cache, "formatCode")
}

/**
 * True only if the labels stand beside an axis that crosses at its automatic place. Missing
 * elements count as "nextTo" and "autoZero", so an axis that says nothing gives true, while a
 * crossesAt element rules it out whatever its value.
 */
export function labelsNextToZero(axis: XmlNode | undefined): boolean {
  if (axis === undefined || hasChild(axis, "crossesAt")) return false
  const position = childVal(axis, "tickLblPos") ?? "nextTo"
  return position === "nextTo" && (childVal(axis, "crosses") ?? "autoZero") === "autoZero"
}

export function parseCategoryAxis(
  axis: XmlNode,
  colorContext: ChartColorContext
): ChartCategoryAxis {
  const degrees = textRotation(getChild(getChild(axis, "txPr"), "bodyPr"))
  const labelPosition = childVal(axis, "tickLblPos") ?? "nextTo"
  // Labels that stand next to the axis go with it to the far end. With crosses "max" and no
  // tickLblPos, labelsHigh is true; with tickLblPos "low" it stays unset.
  const isHigh = childVal(axis, "crosses") === "max"
  // An explicit crossesAt number wins over the named ends in ENDS.
  return withoutUndefined({
    hidden: present(childFlag(axis, "delete")),
    labelsHidden: present(labelPosition === "none"),
    labelsHigh: present(labelPosition === "high" || (labelPosition === "nextTo" && isHigh)),
    reversed: present(isReversed(axis)),
    line: parseChartLine(getChild(getChild(axis, "spPr"), "ln"), colorContext),
    majorTickMark: childVal(axis, "majorTickMark"),
    majorGridlines: parseGridlines(axis, colorContext),
    labelInterval: childNumber(axis, "tickLblSkip"),
    // -1000 degrees stand for "as it fits".
    labelRotation: degrees !== undefined && Math.abs(degrees) <= 90 ? degrees : undefined,
    crossesAt: childNumber(axis, "crossesAt") ?? ENDS.get(childVal(axis, "crosses"))
  })
}

/**
 * Infinite values stand for the ends of the other axis, whatever its range. Other words,
 * "autoZero" among them, find nothing here and leave crossesAt undefined.
 */
const ENDS: ReadonlyMap<string | undefined, number> = new Map([
  ["min", -Infinity],
  ["max", Infinity]
])

export function parseValueAxis(axis: XmlNode, colorContext: ChartColorContext): ChartValueAxis {
  const scaling = getChild(axis, "scaling")
  const position = childVal(axis, "axPos")
  const numFmt = getChild(axis, "numFmt")
  const formatCode = getAttr(numFmt, "formatCode")
  // A step of zero or less would never get along the axis, so it is dropped below, as is a
  // logarithm base under 2.
  const majorUnit = childNumber(axis, "majorUnit")
  const logBase = childNumber(scaling, "logBase")
  return withoutUndefined({
    id: childVal(axis, "axId") ?? "",
    position:
      position === "b" || position === "l" || position === "r" || position === "t"
        ? position
        : undefined,
    numberFormat:
      formatCode === undefined
        ? undefined
        : { formatCode, sourceLinked: toFlag(getAttr(numFmt, "sourceLinked")) },
    line: parseChartLine(getChild(getChild(axis, "spPr"), "ln"), colorContext),
    majorTickMark: childVal(axis, "majorTickMark"),
    crossBetween: childVal(axis, "crossBetween"),
    majorGridlines: parseGridlines(axis, colorContext),
    min: childNumber(scaling, "min"),
    max: childNumber(scaling, "max"),
    majorUnit: majorUnit !== undefined && majorUnit > 0 ? majorUnit : undefined,
    logBase: logBase !== undefined && logBase >= 2 ? logBase : undefined,
    displayUnit: parseDisplayUnit(axis),
    hidden: present(childFlag(axis, "delete")),
    labelsHidden: present(childVal(axis, "tickLblPos") === "none"),
    labelsAtZero: present(labelsNextToZero(axis)),
    reversed: present(isReversed(axis))
  })
}

const isReversed = (axis: XmlNode): boolean =>
  childVal(getChild(axis, "scaling"), "orientation") === "maxMin"

/**
 * False and missing both become undefined, so readers of the model can't tell them apart.
 */
const present = (flag: boolean | undefined): true | undefined => flag || undefined

/**
 * Undefined means no gridlines; an empty object means that there are gridlines which bring no line
 * of their own. Callers must keep the two apart.
 */
function parseGridlines(
  axis: XmlNode,
  colorContext: ChartColorContext
): ChartValueAxis["majorGridlines"] {
  const gridlines = getChild(axis, "majorGridlines")
  if (gridlines === undefined) return undefined
  const line = parseChartLine(getChild(getChild(gridlines, "spPr"), "ln"), colorContext)
  return line ? { line } : {}
}

/** In degrees. */
function textRotation(bodyPr: XmlNode | undefined): number | undefined {
  const vert = getAttr(bodyPr, "vert")
  // A vertical writing direction wins over any "rot" beside it.
  if (vert === "vert270") return -90
  if (vert === "vert") return 90
  const angle = toNumber(getAttr(bodyPr, "rot"))
  return angle === undefined ? undefined : angle / MINUTES_PER_DEGREE
}

/** Titles of upright axes are turned, unless they say otherwise. */
export function parseAxisTitle(
  axis: XmlNode | undefined,
  colorContext: ChartColorContext
): ChartAxisTitle | undefined {
  // A deleted axis shows no title even when its title element is still there.
  if (childFlag(axis, "delete")) return undefined
  const title = getChild(axis, "title")
  const unit = parseDisplayUnitLabel(axis)
  // A title element without "tx" is one that nobody has filled in, so it gets the placeholder;
  // without a title element there is no text of its own.
  const own = title && (hasChild(title, "tx") ? parseTitleText(title) : UNWRITTEN_TITLE)
  // The unit goes on a second line, as in "Sales" over "Millions". Either part alone is enough for
  // a title.
  const text = [own, unit].filter(Boolean).join("\n")
  if (text === "") return undefined
  const rich = getChild(getChild(title, "tx"), "rich")
  const body = getChild(rich, "bodyPr") ?? getChild(getChild(title, "txPr"), "bodyPr")
  const isUpright = /^[lr]$/.test(childVal(axis, "axPos") ?? "")
  // Titles start out bold, and titleTextStyle gets this as the base for what the title itself
  // says. Without a context text there is no style at all.
  const base: ChartTextStyle | undefined = colorContext.text && { ...colorContext.text, bold: true }
  return withoutUndefined({
    text,
    style: base && titleTextStyle(title, base, colorContext),
    rotation: textRotation(body) ?? (isUpright ? -90 : 0),
    area: parseChartAreaStyle(getChild(title, "spPr"), colorContext)
  })
}
