/*
 * Reads where the labels or numbers of a series come from, out of two XML layouts, into one shape:
 * a formula, if there is one, and levels of points stored in the file. Both layouts share the
 * reading of points, which keeps the place that each point states. A last step tells formulas from
 * literal values and turns a source with neither into nothing.
 */
import {
  findInChildren,
  getAttr,
  getChildArray,
  getChildText,
  localName,
  textOf,
  type XmlNode
} from "../../office-files/index.ts"
import type { ChartDataLevel, ChartDataPoint, ChartDataSource } from "./SpreadsheetChart.ts"

export interface ChartDataSourceXml {
  readonly formula: string | undefined
  readonly levels: readonly ChartDataLevel[]
  /** The newer charts may take the format of their numbers from a cell. */
  readonly numberFormatFormula: string | undefined
}

const STANDARD_REFERENCE_NAMES = ["numRef", "strRef", "multiLvlStrRef"]
const STANDARD_CACHE_NAMES = ["numCache", "strCache", "multiLvlStrCache"]
const STANDARD_LITERAL_NAMES = ["numLit", "strLit"]

/** Of the element that holds the categories or the values of a series. */
export function readStandardDataSourceXml(
  container: XmlNode | undefined
): ChartDataSourceXml | undefined {
  const reference = firstChildOf(container, STANDARD_REFERENCE_NAMES)
  // A reference goes before literal values. Without a cache it has no levels, but its formula
  // still makes it a source in toDisplayDataSource.
  if (reference !== undefined) {
    const cache = firstChildOf(reference, STANDARD_CACHE_NAMES)
    return {
      formula: getChildText(reference, "f"),
      levels: cache === undefined ? [] : readStandardCacheLevels(cache),
      numberFormatFormula: undefined
    }
  }
  const literal = firstChildOf(container, STANDARD_LITERAL_NAMES)
  if (literal === undefined) return undefined
  return {
    formula: undefined,
    levels: readStandardCacheLevels(literal),
    numberFormatFormula: undefined
  }
}

const firstChildOf = (parent: XmlNode | undefined, names: readonly string[]): XmlNode | undefined =>
  findInChildren(parent, (name, child) => (names.includes(localName(name)) ? child : undefined))

function readStandardCacheLevels(cache: XmlNode): readonly ChartDataLevel[] {
  const levels = getChildArray(cache, "lvl")
  // Nested levels carry no format code here; a flat cache becomes a single level with its own.
  if (levels.length > 0) return levels.map((level) => ({ points: readStandardPoints(level) }))
  const points = readStandardPoints(cache)
  // No points means no level, so that toDisplayDataSource drops a literal that is empty.
  return points.length === 0 ? [] : [{ formatCode: getChildText(cache, "formatCode"), points }]
}

const readStandardPoints = (parent: XmlNode): readonly ChartDataPoint[] =>
  readPoints(parent, (point) => getChildText(point, "v"))

export function readChartExDimensionSourceXml(dimension: XmlNode): ChartDataSourceXml {
  return {
    formula: getChildText(dimension, "f"),
    levels: getChildArray(dimension, "lvl").map((level) => ({
      formatCode: getAttr(level, "formatCode"),
      name: getAttr(level, "name"),
      points: readChartExPoints(level)
    })),
    numberFormatFormula: getChildText(dimension, "nf")
  }
}

const readChartExPoints = (parent: XmlNode): readonly ChartDataPoint[] => readPoints(parent, textOf)

/** A point without a place or a value is none. */
function readPoints(
  parent: XmlNode,
  readValue: (point: XmlNode) => string | undefined
): readonly ChartDataPoint[] {
  return getChildArray(parent, "pt").flatMap((point) => {
    // Places come from the file and may have gaps: points at 0 and 2 stay at 0 and 2 when 1 is
    // missing.
    const index = readWholeNumber(getAttr(point, "idx"))
    const value = readValue(point)
    return index === undefined || value === undefined ? [] : [{ index, value }]
  })
}

export function readWholeNumber(text: string | undefined): number | undefined {
  // Fifteen digits stay below the largest integer that a number holds exactly. " 7 " gives 7,
  // while "-1", "1.5" and an empty text give nothing.
  return text !== undefined && /^\s*\d{1,15}\s*$/.test(text) ? Number(text) : undefined
}

/** A source without a formula and without values is none. */
export function toDisplayDataSource(
  source: ChartDataSourceXml | undefined
): ChartDataSource | undefined {
  if (!source) return undefined
  const { formula, levels } = source
  if (formula !== undefined) return { kind: "formula", formula, levels }
  return levels.length > 0 ? { kind: "literal", levels } : undefined
}
