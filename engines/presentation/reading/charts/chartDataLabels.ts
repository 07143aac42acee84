/*
 * Works out what the data labels of a series show and which of its points have colours of their
 * own. For labels, parseDataLabels first builds a common text style and a common label, then goes
 * through the wanted points and resolves anew only those with a dLbl of their own. A setting is
 * looked up in the point's label first and then in the label set. Maps of point labels are
 * remembered for each label set element, so a set shared by several series is searched once.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  hasChild,
  isElement,
  withoutUndefined,
  type XmlElement,
  type XmlNode
} from "../../../office-files/index.ts"
import { parseChartFillColor } from "./chartAreas.ts"
import { pointLabelOffset } from "./chartLayouts.ts"
import type { ChartDataLabel, ChartPointColor, ChartTextStyle } from "./ChartModel.ts"
import { childFlag, childVal, toFlag, toNumber, toUnsignedInteger } from "./chartNumbers.ts"
import type { ChartColorContext } from "./chartStyles.ts"
import { defaultRunProperties, textStyleOver } from "./chartTexts.ts"
import { parseTitleText } from "./chartTitles.ts"

/** One for each of the points; null for one without a label. Nothing when none has any. */
export function parseDataLabels(
  ser: XmlNode,
  groupLabels: XmlNode | undefined,
  pointIndexes: readonly number[],
  valueFormatCode: string | undefined,
  colorContext: ChartColorContext
): readonly (ChartDataLabel | null)[] | undefined {
  const ownLabels = getChild(ser, "dLbls")
  // The series' own set replaces the group's set as a whole for flags, formats and separators.
  // Only the text style below is built from both, the group's first and the series' over it.
  const labelSet = ownLabels ?? groupLabels
  if (labelSet === undefined) return undefined
  const text =
    colorContext.text &&
    [groupLabels, ownLabels].reduce(
      (style: ChartTextStyle, labels) =>
        textStyleOver(defaultRunProperties(getChild(labels, "txPr")), style, colorContext),
      colorContext.text
    )
  const pointLabels = pointLabelsOf(labelSet)
  // One object serves all points without a dLbl of their own, so it must not be changed for a
  // single point.
  const common = resolveDataLabel(undefined, labelSet, valueFormatCode, text, undefined)
  // The result follows the order of pointIndexes, not that of the XML: for indexes 0, 2, 5 a label
  // with idx 2 comes second.
  const labels = pointIndexes.map((index) => {
    const label = pointLabels.get(index)
    if (label === undefined) return common
    const style = text && pointLabelText(label, text, colorContext)
    return resolveDataLabel(label, labelSet, valueFormatCode, style, pointLabelOffset(label))
  })
  return labels.some((label) => label !== null) ? labels : undefined
}

/** Those of a group are asked for by each of its series. */
const knownPointLabels = new WeakMap<XmlElement, ReadonlyMap<number, XmlNode>>()

/** By the index of the point. */
function pointLabelsOf(labelSet: XmlNode): ReadonlyMap<number, XmlNode> {
  // The map is kept as long as its element lives, so a dLbl added after the first call would not
  // be seen.
  const known = isElement(labelSet) ? knownPointLabels.get(labelSet) : undefined
  if (known) return known
  const pointLabels = new Map<number, XmlNode>()
  for (const label of getChildArray(labelSet, "dLbl")) {
    const index = toNumber(childVal(label, "idx"))
    // Of several labels with the same index the first one counts.
    if (index !== undefined && !pointLabels.has(index)) pointLabels.set(index, label)
  }
  if (isElement(labelSet)) knownPointLabels.set(labelSet, pointLabels)
  return pointLabels
}

/**
 * Lays the label's text properties over the base, from general to specific: txPr, then the
 * defaults of the rich text, then the first field or run. The order matters, as each step takes
 * the result of the one before as its base. Only the first paragraph is looked at.
 */
export function pointLabelText(
  label: XmlNode | undefined,
  base: ChartTextStyle,
  colorContext: ChartColorContext
): ChartTextStyle {
  const rich = getChild(getChild(label, "tx"), "rich")
  const paragraph = getChild(rich, "p")
  return [
    defaultRunProperties(getChild(label, "txPr")),
    defaultRunProperties(rich),
    getChild(getChild(paragraph, "fld") ?? getChild(paragraph, "r"), "rPr")
  ].reduce((style: ChartTextStyle, own) => textStyleOver(own, style, colorContext), base)
}

/** What the point says itself wins over what all labels of the series have. */
export function resolveDataLabel(
  pointLabel: XmlNode | undefined,
  labelSet: XmlNode,
  valueFormatCode: string | undefined,
  text: ChartTextStyle | undefined,
  offset: ChartDataLabel["offset"]
): ChartDataLabel | null {
  // A deleted set may still have labels of single points.
  const isDeleted = pointLabel === undefined ? childFlag(labelSet, "delete") : false
  // A null label hides this point alone.
  if (isDeleted || childFlag(pointLabel, "delete")) return null
  // An explicit "no" of the point holds against a "yes" of the set, because only a missing flag
  // falls through: showVal 0 on the point and 1 on the set gives false.
  const shows = (name: string) => childFlag(pointLabel, name) ?? childFlag(labelSet, name) ?? false
  const showCategoryName = shows("showCatName")
  const showValue = shows("showVal")
  const showPercent = shows("showPercent")
  const showSeriesName = shows("showSerName")
  const ownText = typedText(pointLabel)
  const isEmpty = !showCategoryName && !showValue && !showPercent && !showSeriesName
  // Text typed for the point is reason enough for a label, even with all flags off.
  if (isEmpty && ownText === undefined) return null
  const numFmt = getChild(pointLabel, "numFmt") ?? getChild(labelSet, "numFmt")
  // Without a format of its own, or with one linked to the source, the label takes the format of
  // the values.
  const isLinked = numFmt === undefined || toFlag(getAttr(numFmt, "sourceLinked"))
  return withoutUndefined({
    ownText,
    showSeriesName: showSeriesName || undefined,
    showCategoryName,
    showValue,
    showPercent,
    separator: getChildText(pointLabel, "separator") ?? getChildText(labelSet, "separator") ?? ", ",
    formatCode: isLinked ? valueFormatCode : getAttr(numFmt, "formatCode"),
    text,
    offset,
    position: childVal(pointLabel, "dLblPos") ?? childVal(labelSet, "dLblPos")
  })
}

/** Fields in a text show what the label would show without it. */
function typedText(pointLabel: XmlNode | undefined): string | undefined {
  // Text with a field in any paragraph counts as not typed, which leaves the content to the show
  // flags.
  const rich = getChild(getChild(pointLabel, "tx"), "rich")
  const hasFields = getChildArray(rich, "p").some((paragraph) => hasChild(paragraph, "fld"))
  return rich === undefined || hasFields ? undefined : (parseTitleText(pointLabel) ?? undefined)
}

/**
 * Points without a usable index or a resolved fill colour are left out, so the list may be shorter
 * than the dPt elements. Indexes are not compared with the number of points.
 */
export function parseDataPointColors(
  ser: XmlNode,
  colorContext: ChartColorContext
): readonly ChartPointColor[] {
  return getChildArray(ser, "dPt").flatMap((point) => {
    const index = toUnsignedInteger(childVal(point, "idx"))
    const color = parseChartFillColor(getChild(point, "spPr"), colorContext)
    return index === undefined || !color ? [] : [{ index, color }]
  })
}
