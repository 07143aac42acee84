/*
 * Puts new data into the series of a chart's XML, both the formulas that point to the sheet and
 * the cached values beside them. It first reads the old formulas, which must stand exactly where
 * placeSeries would put them, and only then adds, writes and removes series. What it returns
 * describes the old places, so that the sheet's writer knows which cells held data.
 */
import {
  EditableElement,
  escapeText,
  setChildText,
  siblingName
} from "../../../office-files/index.ts"
import {
  type Cell,
  type ChartData,
  type ChartLayout,
  type ChartSeries,
  type ChartValue,
  placeSeries,
  pointCountOf,
  type SeriesPlaces
} from "./ChartData.ts"
import { type DataRange, parseRangeFormula, rangeFormula } from "./rangeFormula.ts"
import { nextSeriesIdentities, type SeriesIdentity, uniqueIdsIn } from "./seriesIdentities.ts"

/** Where the data of a chart stand in its workbook. */
export interface ShownData {
  /**
   * Without quotes, as in My '24, where the formulas have 'My ''24'.
   */
  readonly sheetName: string
  /** As the formulas write it. */
  readonly sheet: string
  /**
   * One for each series the chart had, in the order of their columns. With the layout, placeSeries
   * gets the old cells from them.
   */
  readonly pointCounts: readonly number[]
}

/** Shows other data in a chart, and says where those stand that it had. */
export function writeChartSeries(
  chartSpace: EditableElement,
  { layout, series }: ChartData
): ShownData {
  // The old formulas have to be read before anything is written, as writing replaces them.
  const known = seriesOf(chartSpace, layout)
  const shown = readShownData(known, layout)
  const elements = [...known]
  // Each new series copies the one before it, which may itself have just been added.
  for (const identity of nextSeriesIdentities(chartSpace, known, series.length - known.length)) {
    elements.push(addSeries(elements.at(-1)!, identity))
  }
  // Counts the new points, so series that stand below each other move when an earlier one grows.
  const places = placeSeries(layout, series.map(pointCountOf))
  series.forEach((one, index) => writeSeries(elements[index]!, one, places[index]!, shown.sheet))
  // Has something to do only when the data have fewer series than the chart.
  for (const element of elements.slice(series.length)) removeSeries(element)
  return shown
}

/**
 * Scatter, bubble, stock and surface charts are not among them.
 */
const CATEGORY_CHARTS = /^(?:(?:bar|line|area|pie)(?:3D)?|doughnut|ofPie|radar)Chart$/

/** In the order of their columns. */
function seriesOf(chartSpace: EditableElement, layout: ChartLayout): readonly EditableElement[] {
  const plotArea = chartSpace.find("chart", "plotArea")?.elements ?? []
  const groups = plotArea.filter(({ local }) => local.endsWith("Chart"))
  // Sorted, so that a combo is recognised whichever of its two groups comes first.
  const kinds = groups.map(({ local }) => local).toSorted()
  const isCombo = layout === "category" && kinds.join(" ") === "barChart lineChart"
  if (isCombo && !groups.some((group) => group.child("barDir")?.get("val") === "col")) {
    throw new Error("combo charts require barDir=col")
  }
  const isKnown = layout === "category" ? CATEGORY_CHARTS : new RegExp(`^${layout}Chart$`)
  const series = groups.flatMap((group) => group.childrenNamed("ser"))
  // Apart from a combo of one bar and one line group, a chart must have a single group of the
  // fitting kind. Two bar groups are refused, and so is a plot area without any.
  if (!isCombo && !(kinds.length === 1 && isKnown.test(kinds[0]!))) {
    throw new Error("charts of this kind take other data")
  }
  if (series.length === 0) throw new Error("the chart has no series to go by")
  // The order counts, not the place in the file: in a combo, series of both groups can alternate.
  // Equal orders keep the file's sequence.
  return series.toSorted((one, other) => orderOf(one) - orderOf(other))
}

const orderOf = (series: EditableElement): number => Number(series.child("order")?.get("val") ?? 0)

function readShownData(series: readonly EditableElement[], layout: ChartLayout): ShownData {
  const pointCounts: number[] = []
  let first: DataRange | undefined
  for (const element of series) {
    // Where this series has to stand, given the points of those before it. Its own count doesn't
    // matter for that, so 0 stands in. After a scatter series of 3 points, the name is expected in
    // row 6 and the points from row 7 on.
    const { name, data } = placeSeries(layout, [...pointCounts, 0]).at(-1)!
    const ranges = [readRange(element.child("tx"), name)]
    for (const [column, start] of Object.entries(data)) {
      // A missing owner is refused by readRange, so the first series needs its categories and each
      // series its values.
      const owner = element.child(column)
      // Series may leave their categories to the first one.
      if (owner || column !== "cat" || !first) ranges.push(readRange(owner, start))
    }
    // The name was read first, so it is the first range.
    const [named, ...columns] = ranges
    first ??= named!
    const isOneSheet = ranges.every(({ sheetName }) => sheetName === first!.sheetName)
    // All ranges must name one sheet, and the name must be a single cell.
    if (!isOneSheet || named!.end.row !== name.row) throw unsupportedLayout()
    // The columns of one series start in the same row, so any of them will do.
    const starts = Object.values(data)[0]!
    // The longest column counts: one that goes from row 2 to row 4 makes 3 points.
    pointCounts.push(Math.max(...columns.map(({ end }) => end.row - starts.row + 1)))
  }
  return { sheetName: first!.sheetName, sheet: first!.sheet, pointCounts }
}

const unsupportedLayout = (): Error => new Error("chart formula uses an unsupported data layout")

/**
 * Without a reference or formula the text is empty, which the parser refuses. It does accept an
 * end in a later column, so $A$2:$B$3 is refused here.
 */
function readRange(owner: EditableElement | undefined, start: Cell): DataRange {
  const formula = (owner && referenceOf(owner))?.child("f")?.text ?? ""
  const range = parseRangeFormula(formula.trim(), start)
  if (range.end.column !== start.column) throw unsupportedLayout()
  return range
}

const referenceOf = (owner: EditableElement): EditableElement | undefined =>
  owner.child("strRef") ?? owner.child("numRef")

function writeSeries(
  element: EditableElement,
  { name, data }: ChartSeries,
  places: SeriesPlaces,
  sheet: string
): void {
  // Every series has this reference by now: the known ones were read through it, and the added
  // ones are copies.
  writeReference(element.child("tx")!, rangeFormula(sheet, places.name, 1), [name])
  for (const [column, values] of Object.entries(data)) {
    // A series that leaves its categories to the first one goes on doing so.
    const owner = element.child(column)
    const start = places.data[column as keyof typeof data]!
    if (owner) writeReference(owner, rangeFormula(sheet, start, values.length), values)
  }
}

function writeReference(
  owner: EditableElement,
  formula: string,
  values: readonly ChartValue[]
): void {
  let reference = referenceOf(owner)!
  // A numeric reference can't hold words, so one text among the values replaces it with an empty
  // text reference, which gets its formula and cache below. The other way round nothing is
  // replaced, and numbers are then cached as text.
  if (reference.local === "numRef" && values.some((value) => typeof value === "string")) {
    const words = EditableElement.create(siblingName(owner, "strRef"))
    reference.replaceWith(words)
    reference = words
  }
  setChildText(reference, "f", formula)
  const local = reference.local === "strRef" ? "strCache" : "numCache"
  let cache = reference.child(local)
  if (!cache) {
    // A new cache starts with its count, which replaceCachePoints requires, and goes before any
    // extension list.
    cache = EditableElement.create(siblingName(reference, local))
    cache.insert(EditableElement.create(siblingName(reference, "ptCount")))
    reference.insert(cache, reference.child("extLst") ?? null)
  }
  replaceCachePoints(cache, values)
}

/** What else a cache says, such as the format of its numbers, stays where it is. */
function replaceCachePoints(cache: EditableElement, values: readonly ChartValue[]): void {
  const [count, ...others] = cache.childrenNamed("ptCount")
  if (!count || others.length > 0) throw new Error("chart cache has no ptCount")
  // Blank points count too: the values 0 and null give a count of 2 with a single point of idx 0.
  count.set("val", `${values.length}`)
  const known = cache.childrenNamed("pt")
  const { elements } = cache
  // Finds what follows the points, before they are removed and their place is lost. The new ones
  // go in front of it, or to the end if nothing follows.
  const before = elements
    .slice(elements.indexOf(known[0] ?? count))
    .find((element) => element !== count && !known.includes(element))
  for (const point of known) point.remove()
  values.forEach((value, index) => {
    // The index still moves on, so later points keep their position.
    if (value === null) return
    const point = EditableElement.create(siblingName(cache, "pt"), { idx: `${index}` })
    const written = EditableElement.create(siblingName(cache, "v"))
    // The text goes in as XML, so it is escaped first: a & b becomes a &amp; b.
    written.replaceChildren([escapeText(`${value}`)])
    point.insert(written)
    cache.insert(point, before ?? null)
  })
}

/** Looks as the one before it, in the theme's next colour. */
function addSeries(pattern: EditableElement, identity: SeriesIdentity): EditableElement {
  const added = pattern.clone()
  const siblings = pattern.parent!.elements
  // Directly behind its pattern, and so in the same group: in a combo, new series are of the kind
  // that the last one has.
  pattern.parent!.insert(added, siblings[siblings.indexOf(pattern) + 1] ?? null)
  // They are about single points of the other one.
  for (const point of [
    ...added.childrenNamed("dPt"),
    ...(added.child("dLbls")?.childrenNamed("dLbl") ?? [])
  ]) {
    point.remove()
  }
  // Only the pattern's own accent changes. From idx 1 to idx 2, accent2 becomes accent3, while
  // other theme colours stay.
  const accent = accentOf(Number(pattern.child("idx")!.get("val")))
  for (const color of descendantsNamed(added, "schemeClr")) {
    if (color.get("val") === accent) color.set("val", accentOf(identity.idx))
  }
  // Both elements exist, because nextSeriesIdentities has checked them in every known series.
  added.child("idx")!.set("val", `${identity.idx}`)
  added.child("order")!.set("val", `${identity.order}`)
  for (const uniqueId of uniqueIdsIn(added)) uniqueId.set("val", identity.uniqueId)
  return added
}

/**
 * After six it starts again: idx 5 gives accent6 and idx 6 gives accent1.
 */
const accentOf = (idx: number): string => `accent${(idx % 6) + 1}`

/**
 * At any depth and with any prefix, as lines, fills and markers nest their colours differently.
 */
const descendantsNamed = (element: EditableElement, local: string): readonly EditableElement[] =>
  element.elements.flatMap((child) => [
    ...(child.local === local ? [child] : []),
    ...descendantsNamed(child, local)
  ])

/**
 * In a chart with one group, the first series stays as long as the data have any. In a combo, the
 * surplus ones can be all that a group has, and that is refused.
 */
function removeSeries(series: EditableElement): void {
  if (series.parent!.childrenNamed("ser").length === 1) {
    throw new Error("a combo chart keeps a series of each kind")
  }
  series.remove()
}
