/*
 * Reads the properties of a line into a record that has a field just where the file gives a usable
 * value, so that a missing field can be told from a written one. The fill is a separate argument
 * of parseLineWithFill, for callers that have read it themselves; parseLine reads it from the
 * line's own children. Words outside the known lists are dropped, except the preset dash, which is
 * kept as written.
 */
import {
  asOoxmlPercent,
  emuAttr,
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  numericAttr,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { parseFill } from "./parseFill.ts"
import type { SourceFill } from "./SourceFill.ts"
import {
  ARROW_SIZES,
  ARROW_TYPES,
  COMPOUND_LINES,
  type ArrowEndpoint,
  type ArrowSize,
  type DashStop,
  type SourceLine
} from "./SourceLine.ts"

export function parseLine(line: XmlNode, nextId: SidecarIdFactory): SourceLine {
  return parseLineWithFill(line, parseFill(line, nextId))
}

export function parseLineWithFill(line: XmlNode, fill: SourceFill | undefined): SourceLine {
  return withoutUndefined({
    width: emuAttr(line, "w"),
    fill,
    dashStyle: getAttr(getChild(line, "prstDash"), "val"),
    customDash: parseCustomDash(getChild(line, "custDash")),
    lineCap: LINE_CAPS.get(getAttr(line, "cap")),
    lineJoin: LINE_JOINS.find((join) => hasChild(line, join)),
    compound: oneOf(COMPOUND_LINES, getAttr(line, "cmpd")),
    headEnd: parseArrowEndpoint(getChild(line, "headEnd")),
    tailEnd: parseArrowEndpoint(getChild(line, "tailEnd"))
  })
}

/**
 * The key type includes undefined so that a missing attribute can be looked up directly; it finds
 * nothing, as an unknown word does.
 */
const LINE_CAPS: ReadonlyMap<string | undefined, "round" | "square" | "butt"> = new Map([
  ["rnd", "round"],
  ["sq", "square"],
  ["flat", "butt"]
])

/**
 * Names of child elements. If a line holds several, the first in this order wins, whatever their
 * order in the file.
 */
const LINE_JOINS = ["round", "bevel", "miter"] as const

/** A pattern is a few dashes long, and thousands of lines may take theirs from the theme. */
const MAX_DASHES = 100

/**
 * An empty list gives undefined, so a custom dash has at least one stop. A missing length counts
 * as 0.
 */
function parseCustomDash(list: XmlNode | undefined): readonly DashStop[] | undefined {
  if (list === undefined) return undefined
  const stops = getChildArray(list, "ds")
    .slice(0, MAX_DASHES)
    .map((stop) => ({
      dash: asOoxmlPercent(numericAttr(stop, "d") ?? 0),
      space: asOoxmlPercent(numericAttr(stop, "sp") ?? 0)
    }))
  return stops.length > 0 ? stops : undefined
}

/**
 * The type decides whether there is an arrow end at all; an unknown width or length falls back to
 * "med".
 */
export function parseArrowEndpoint(end: XmlNode | undefined): ArrowEndpoint | undefined {
  const type = oneOf(ARROW_TYPES, getAttr(end, "type"))
  const size = (name: string): ArrowSize => oneOf(ARROW_SIZES, getAttr(end, name)) ?? "med"
  return type && { type, width: size("w"), length: size("len") }
}

function oneOf<Known extends string>(
  known: readonly Known[],
  written: string | undefined
): Known | undefined {
  return written === undefined ? undefined : known.find((word) => word === written)
}
