/*
 * Reads an xychart source into two axes and a list of bar and line series, without computing any
 * positions. After the header each line must be a title, an axis or a series; other lines raise an
 * error that points at them. Series keep their source line, so that errors which show only later
 * can point there too. The check for doubtful commas waits until all lines are read, because it
 * needs the column names.
 */
import { joinLines } from "../../source/joinLines.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { readValue } from "../../source/readValue.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import { splitAtCommas } from "../../source/splitAtCommas.ts"

export interface Axis {
  readonly title: string
  /** Names of the columns, or the limits of a range. */
  readonly names: readonly string[] | undefined
  readonly range: readonly [number, number] | undefined
}

export interface Series {
  readonly type: "bar" | "line"
  readonly name: string
  readonly values: readonly number[]
  readonly line: SourceLine
}

export interface XyChart extends DiagramTexts {
  readonly isHorizontal: boolean
  readonly xAxis: Axis
  readonly yAxis: Axis
  readonly series: readonly Series[]
}

const header = /^xychart(?:-beta)?(?:\s+(horizontal|vertical))?$/
const axis = /^([xy])-axis(?![\w-])\s*(.*)$/
/** Behind the title of an axis. */
const range = /(?<![^\s"])([-−\p{Sc}]*\.?\d\S*?)\s*-->\s*([-−\p{Sc}]*\.?\d\S*)$/u
/** May go over several lines. */
const list = /\[[^\][]*\][^\n]*/g
/**
 * In `bar Sales [3, 5]` the name without quotes stops before the blanks that precede the bracket.
 */
const series = /^(bar|line)\s*(?:"([^"]*)"|([^["]+?))?\s*\[(.*)\]$/

const unquote = (text = ""): string => text.trim().replace(/^"(.*)"$/, "$1")

export function parseXyChart(source: PreparedSource): XyChart {
  const { rest, texts } = readTexts(source)
  // Axes and series are matched line by line, so lists over several lines have to be joined first.
  const [first, ...lines] = readSourceLines(joinLines(rest, list, " "))
  const direction = header.exec(first!.text)
  if (!direction)
    throw errorAt(first!, 'After "xychart" only "horizontal" or "vertical" can stand.')
  let heading = source.title
  // Both sides can share one empty axis, because an axis line replaces the entry and does not
  // change the object. A later line for the same side wins.
  const axes = { x: emptyAxis, y: emptyAxis }
  const found: Series[] = []
  for (const line of lines) {
    const [, name] = /^title\s+(.*)$/.exec(line.text) ?? []
    const [, side, written = ""] = axis.exec(line.text) ?? []
    const seriesParts = series.exec(line.text)
    if (name !== undefined) heading = unquote(name)
    else if (side) axes[side as "x" | "y"] = readAxis(written, line)
    else if (seriesParts) {
      const [, type, quoted, plain, list = ""] = seriesParts
      const values = splitList(list).map((text) => readValue(text, line))
      found.push({ type: type as "bar" | "line", name: quoted ?? plain ?? "", values, line })
    } else throw errorAt(line, "This is neither an axis nor a series of values.")
  }
  refuseDoubtfulCommas(found, axes.x.names?.length)
  return {
    ...texts(heading),
    isHorizontal: direction[1] === "horizontal",
    xAxis: axes.x,
    yAxis: axes.y,
    series: found
  }
}

/** A title, then names in brackets or the two ends of a range. Each may be missing. */
function readAxis(written: string, line: SourceLine): Axis {
  // A quoted title is skipped in the search for the bracket, so `"Cost [k]" [a, b]` has the names
  // a and b.
  const quoted = /^"[^"]*"/.exec(written)?.[0] ?? ""
  const start = written.indexOf("[", quoted.length)
  const names = start >= 0 && written.endsWith("]") ? written.slice(start + 1, -1) : undefined
  const ends = names === undefined ? range.exec(written) : null
  // With neither names nor a range the end is undefined, and the whole text becomes the title.
  const title = written.slice(0, names === undefined ? ends?.index : start).trim()
  // Quotes or brackets left in a title mean that the rest could not be read, as in `Months [a, b`
  // without its end.
  if (title !== quoted && /["[\]]/.test(title)) {
    throw errorAt(
      line,
      "An axis has a title, and then names in brackets or a range such as 0 --> 9."
    )
  }
  return {
    title: unquote(title),
    names: names === undefined ? undefined : splitList(names).map(unquote),
    range: ends ? [readValue(ends[1]!, line), readValue(ends[2]!, line)] : undefined
  }
}

const emptyAxis: Axis = { title: "", names: undefined, range: undefined }

const splitList = (text: string): readonly string[] => splitAtCommas(text).filter(Boolean)

/** In "[1,200, 900]" the first comma may part thousands or values. The names of the columns tell which. */
function refuseDoubtfulCommas(found: readonly Series[], columnCount: number | undefined): void {
  for (const { values, line } of found) {
    // Only lines that also have a comma with a blank behind it are in doubt. "[100,200,300]" parts
    // its values evenly and passes.
    const doubtful = /,\s/.test(line.text) && /(?<![\d.,])[1-9]\d{0,2},\d{3}(?!\d)/.exec(line.text)
    // As many values as named columns settles the doubt. Without names `columnCount` is undefined,
    // which equals no length, so the line is refused.
    if (!doubtful || values.length === columnCount) continue
    throw errorAt(
      line,
      `"${doubtful[0]}" may be one value or two. Write thousands without a comma.`
    )
  }
}
