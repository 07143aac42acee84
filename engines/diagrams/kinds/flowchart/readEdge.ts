/*
 * Reads one edge at the scanner's place and tells its line, markers, length, text and id. After an
 * optional id, an invisible edge is tried, then the normal, thick and dotted lines, each first in
 * one piece and then as an opening with text and a closing. A text between bars may follow and
 * wins over one inside the edge. When no edge is found, the scanner goes back to where it was.
 */
import { limits } from "../../limits.ts"
import type { SourceScanner } from "../../source/SourceScanner.ts"
import type { EdgeLine, EdgeMarker, FlowEdge } from "./Flowchart.ts"

export type EdgeLook = Pick<
  FlowEdge,
  "id" | "label" | "line" | "startMarker" | "endMarker" | "length"
>

/** Its length has an end, since it is looked for behind each node. */
const idPattern = /[^\S\n]*([^\s@{}[\]()<>|"&;]{1,200})@(?=[xo<]?(?:--|-\.|==|~~~))/y
const blanks = /\s*/y

interface Line {
  readonly line: EdgeLine
  /** The whole edge in one piece. */
  readonly whole: RegExp
  /** Where a text follows inside the edge, and what ends it. */
  readonly opening: RegExp
  /**
   * Unlike the others this one is global and not sticky: it looks ahead for the end, wherever the
   * text before it stops.
   */
  readonly closing: RegExp
}

const lines: readonly Line[] = [
  {
    line: "normal",
    whole: /([xo<]?)--+([-xo>])/y,
    opening: /([xo<]?)--(?![->])/y,
    closing: /\s*--+([-xo>])/g
  },
  {
    line: "thick",
    whole: /([xo<]?)==+([=xo>])/y,
    opening: /([xo<]?)==(?![=>])/y,
    closing: /\s*==+([=xo>])/g
  },
  {
    line: "dotted",
    whole: /([xo<]?)-\.+-([xo>]?)/y,
    opening: /([xo<]?)-\.(?![.-])/y,
    closing: /\s*\.+-([xo>]?)/g
  }
]
const invisible = /~~~+/y

const markers: Readonly<Record<string, EdgeMarker>> = {
  x: "arrow_cross",
  o: "arrow_circle",
  "<": "arrow_point",
  ">": "arrow_point"
}
const markerOf = (sign = ""): EdgeMarker => markers[sign] ?? "arrow_open"

/** Reads an edge with its text: `-->`, `-- text -->`, `-->|text|`. Nothing when no edge stands here. */
export function readEdge(scanner: SourceScanner): EdgeLook | undefined {
  const start = scanner.at
  const id = scanner.take(idPattern)?.[1]
  scanner.take(blanks)
  const look = readInvisible(scanner) ?? readLine(scanner)
  if (!look) {
    // The blanks taken above may include line breaks, which the caller still needs to see that its
    // statement ends.
    scanner.at = start
    return undefined
  }
  scanner.take(blanks)
  const length = Math.min(look.length, limits.edgeLength)
  return { ...look, length, id, label: readBarLabel(scanner) ?? look.label }
}

function readInvisible(scanner: SourceScanner): Omit<EdgeLook, "id"> | undefined {
  const found = scanner.take(invisible)
  if (!found) return undefined
  const marker = markerOf()
  // Three signs are the shortest form and give length 1; `~~~~` gives 2.
  const length = found[0].length - 2
  return { label: "", line: "invisible", startMarker: marker, endMarker: marker, length }
}

function readLine(scanner: SourceScanner): Omit<EdgeLook, "id"> | undefined {
  for (const { line, whole, opening, closing } of lines) {
    const found = scanner.take(whole)
    if (found) {
      const [text, start, end] = found
      const look = { startMarker: markerOf(start), endMarker: markerOf(end) }
      return { label: "", line, ...look, length: measureLength(text, line) }
    }
    // `-- text -->` has a blank after its two hyphens, so it fails as a whole edge and is taken as
    // an opening here.
    const opened = scanner.take(opening)
    if (!opened) continue
    const textStart = scanner.at
    const quoted = scanner.take(/\s*"([^"]*)"/y)
    // The search begins behind a quoted text, so signs like `-->` within the quotes do not end the
    // edge.
    closing.lastIndex = scanner.at
    const closed = closing.exec(scanner.text)
    if (!closed) throw scanner.error("This edge has a beginning and no end.", textStart)
    const label = quoted?.[1] ?? scanner.text.slice(textStart, closed.index).trim()
    scanner.at = closing.lastIndex
    const look = { startMarker: markerOf(opened[1]), endMarker: markerOf(closed[1]) }
    // Only the closing part counts, so `-- text --->` has length 2, as `--->` has.
    return { label, line, ...look, length: measureLength(closed[0].trim(), line) }
  }
  return undefined
}

/** Each further sign makes an edge one layer longer. */
function measureLength(text: string, line: EdgeLine): number {
  // `-.->` has length 1 and `-..->` has 2.
  if (line === "dotted") return text.replace(/[^.]/g, "").length
  const signs = text.replace(/[^-=]/g, "").length
  const hasMarker = /[xo>]$/.test(text)
  // A marker at the end stands in for one sign: `-->` has two signs and `---` has three, and both
  // have length 1.
  return Math.max(1, signs - (hasMarker ? 1 : 2))
}

function readBarLabel(scanner: SourceScanner): string | undefined {
  const start = scanner.at
  if (!scanner.skip("|")) return undefined
  // Within quotes the text may hold a bar of its own.
  const quoted = scanner.take(/\s*"([^"]*)"\s*\|/y)
  const label = quoted ? quoted[1] : scanner.takeUntil("|")?.trim()
  if (label === undefined) throw scanner.error('The text of this edge has no closing "|".', start)
  return label
}
