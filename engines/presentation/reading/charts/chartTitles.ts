/*
 * Finds the title of a chart and the names of its series in their XML. A written title text comes
 * first, then the name of an only series, then a placeholder or no title. Text that refers to
 * cells is read from the cache of points stored along with the reference.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  hasChild,
  type XmlNode
} from "../../../office-files/index.ts"
import { childVal, toFlag } from "./chartNumbers.ts"

/** Shown until the author writes a title. */
const UNWRITTEN_TITLE = "Chart Title"

/** A chart of one series has the name of that for a title, unless it says otherwise. */
export function parseChartTitle(
  chart: XmlNode | undefined,
  allSeries: readonly XmlNode[]
): string | null {
  // With no series or several, this stays undefined, and parseSeriesName then finds no name.
  const [only] = allSeries.length === 1 ? allSeries : []
  const title = getChild(chart, "title")
  if (title === undefined) {
    // Without a title element, a missing flag counts as deleted, so a name is borrowed only where
    // the chart writes a false flag.
    const isDeleted = toFlag(childVal(chart, "autoTitleDeleted") ?? "1")
    return isDeleted ? null : (parseSeriesName(only) ?? null)
  }
  // A title that has tx but no text in it gives null, not the placeholder.
  if (hasChild(title, "tx")) return parseTitleText(title)
  return parseSeriesName(only) ?? UNWRITTEN_TITLE
}

/** Line feeds separate its paragraphs. */
export function parseTitleText(titleNode: XmlNode | undefined): string | null {
  const tx = getChild(titleNode, "tx")
  const rich = getChild(tx, "rich")
  if (rich === undefined) {
    return firstIndexedPointText(getChild(getChild(tx, "strRef"), "strCache")) ?? null
  }
  // Only runs count, so the text of a field is left out, and a paragraph that has nothing else
  // makes no empty line.
  const lines = getChildArray(rich, "p")
    .map((paragraph) =>
      getChildArray(paragraph, "r")
        .map((run) => getChildText(run, "t") ?? "")
        .join("")
    )
    .filter((line) => line !== "")
  return lines.length > 0 ? lines.join("\n") : null
}

export function parseSeriesName(series: XmlNode | undefined): string | undefined {
  const tx = getChild(series, "tx")
  const cached = firstIndexedPointText(getChild(getChild(tx, "strRef"), "strCache"))
  // An empty name, cached or written, counts as none.
  return (cached ?? getChildText(tx, "v")) || undefined
}

/** Of the point with the lowest index. */
export function firstIndexedPointText(cache: XmlNode | undefined): string | undefined {
  let text: string | undefined
  let lowest = Infinity
  for (const point of getChildArray(cache, "pt")) {
    const index = Number(getAttr(point, "idx"))
    // Turned round so that a missing or unreadable idx, which is NaN, is skipped as well. Of two
    // points with the same index the first stays.
    if (!(index < lowest)) continue
    lowest = index
    text = getChildText(point, "v")
  }
  return text
}
