import {
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  type XmlNode
} from "../../../office-files/index.ts"
import type { ChartGroupElement } from "./chartGroups.ts"
import { childVal, toNumber, toUnsignedInteger } from "./chartNumbers.ts"

// A chart part holds copies of the cells that it shows: "caches" of points, each with its index.

export interface CategorySource {
  readonly cache: XmlNode
  /** Says how many points there are. */
  readonly countNode: XmlNode
  readonly numeric: boolean
}

export interface AlignedCache {
  readonly length: number
  readonly points: readonly (readonly [index: number, text: string])[]
}

/** Of all caches of a chart together. */
const MAX_ALIGNED_CHART_POINTS = 200_000
/** A short list may have a long gap. */
const ALIGNED_GAP_SLACK = 1000
/** A deck may have a thousand charts that declare all their points and write none. */
const MOST_BLANKS_FOR_EACH_POINT = 50

/** Of the first series that has any categories. */
export function categorySource(serList: readonly XmlNode[]): CategorySource | undefined {
  for (const series of serList) {
    const cat = getChild(series, "cat")
    if (cat === undefined) continue
    const texts = getChild(getChild(cat, "strRef"), "strCache") ?? getChild(cat, "strLit")
    const cache = texts ?? numericCacheNode(cat)
    if (cache !== undefined && getChild(cache, "pt") !== undefined) {
      return { cache, countNode: cache, numeric: texts === undefined }
    }
    const levels =
      getChild(getChild(cat, "multiLvlStrRef"), "multiLvlStrCache") ??
      getChild(cat, "multiLvlStrLit")
    const level = getChild(levels, "lvl")
    if (levels !== undefined && level !== undefined && getChild(level, "pt") !== undefined) {
      return { cache: level, countNode: levels, numeric: false }
    }
  }
  return undefined
}

/** Of an element such as "val": the copied cells, or numbers that stand in the chart itself. */
export function numericCacheNode(element: XmlNode | undefined): XmlNode | undefined {
  return getChild(getChild(element, "numRef"), "numCache") ?? getChild(element, "numLit")
}

export function alignedCache(
  cache: XmlNode | undefined,
  countNode: XmlNode | undefined = cache
): AlignedCache {
  const points: (readonly [number, string])[] = []
  let end = 0
  for (const point of getChildArray(cache, "pt")) {
    const index = toUnsignedInteger(getAttr(point, "idx"))
    if (index === undefined) continue
    points.push([index, getChildText(point, "v") ?? ""])
    end = Math.max(end, index + 1)
  }
  return { length: toUnsignedInteger(childVal(countNode, "ptCount")) ?? end, points }
}

/** Whether points may stand at their indexes. A file that declares billions of them may not. */
export function readsAligned(groups: readonly ChartGroupElement[]): boolean {
  const caches = groups.flatMap(({ node, chartType }) => {
    const series = getChildArray(node, "ser")
    const source = categorySource(series)
    const values = series.flatMap((ser) =>
      valueElements(chartType).map((name) => alignedCache(numericCacheNode(getChild(ser, name))))
    )
    return source ? [alignedCache(source.cache, source.countNode), ...values] : values
  })
  const total = caches.reduce((sum, { length }) => sum + length, 0)
  const written = caches.reduce((sum, { points }) => sum + points.length, 0)
  const most = caches.reduce((most, { points }) => Math.max(most, points.length), 0)
  return (
    total <= MAX_ALIGNED_CHART_POINTS &&
    total <= MOST_BLANKS_FOR_EACH_POINT * written + 10 * ALIGNED_GAP_SLACK &&
    caches.every(({ length }) => length <= 2 * most + ALIGNED_GAP_SLACK)
  )
}

function valueElements(chartType: ChartGroupElement["chartType"]): readonly string[] {
  if (chartType === "bubble") return ["yVal", "xVal", "bubbleSize"]
  return chartType === "scatter" ? ["yVal", "xVal"] : ["val"]
}

/** Reads the points of a chart's caches, all of them in the same way. */
export interface PointReader {
  readonly texts: (cache: XmlNode | undefined, countNode?: XmlNode) => readonly string[]
  readonly numbers: (cache: XmlNode | undefined) => readonly (number | null)[]
}

/** Points that can't stand at their indexes stand in the order in which they are written. */
export function createPointReader(groups: readonly ChartGroupElement[]): PointReader {
  const isAligned = readsAligned(groups)
  let room = MAX_ALIGNED_CHART_POINTS
  const read = <Value>(
    { length, points }: AlignedCache,
    blank: Value,
    toValue: (text: string) => Value
  ): readonly Value[] => {
    if (!isAligned) {
      const written = points.slice(0, room)
      room -= written.length
      return written.map(([, text]) => toValue(text))
    }
    const values = Array.from({ length }, () => blank)
    for (const [index, text] of points) if (index < length) values[index] = toValue(text)
    return values
  }
  return {
    texts: (cache, countNode) => read(alignedCache(cache, countNode), "", (text) => text),
    numbers: (cache) => read(alignedCache(cache), null, (text) => toNumber(text) ?? null)
  }
}
