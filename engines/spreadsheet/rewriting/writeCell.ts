/*
 * Turns a cell's final content into the attributes of its tag and the XML inside it, leaving the
 * tag itself to the caller. Plain and rich text go inline, so nothing here needs a table of shared
 * strings. Formulas and the remaining scalars pass through writeResult, which picks the type and
 * the value element together so that the two agree. Text is escaped on each of these paths.
 */
import { escapeXmlAttributeValue } from "../../office-files/index.ts"
import { formatRangeReference } from "../base/cellReference.ts"
import { STORED_ERROR_CODES } from "../changes/spreadsheetErrors.ts"
import type { FinalCellContent, FinalScalar, FinalTextRun } from "../contents/FinalCellContent.ts"
import { toArgb } from "../contents/toExcelColor.ts"

/**
 * The order matters: carriage returns come last, since the underscore step would otherwise escape
 * the very "_x000D_" written for them. A literal "_x0041_" in the text becomes "_x005F_x0041_" and
 * so reads back as typed.
 */
export const escapeText = (text: string): string =>
  text
    .replaceAll(/[&<>]/g, (character) => ({ "&": "&amp;", "<": "&lt;", ">": "&gt;" })[character]!)
    // A reader would take it for a character that XML forbids.
    .replaceAll(/_(?=x[\dA-F]{4}_)/gi, "_x005F_")
    .replaceAll("\r", "_x000D_")

export interface WrittenCell {
  /** Of the cell's own tag. */
  readonly attributes: Readonly<Record<string, string | number | null>>
  /** Between its tags. */
  readonly inner: string
}

/**
 * The prefix is put directly before each name, so it must bring its own colon, as in "x:".
 */
export interface CellWriting {
  /** Of the elements' names. */
  readonly prefix: string
  /** Marks a formula that fills its neighbours. Asked for only where there is one. */
  readonly getDynamicArrayIndex: () => number
}

/** What stands in a cell. */
export function writeCellContent(
  content: FinalCellContent | null,
  { prefix, getDynamicArrayIndex }: CellWriting
): WrittenCell {
  if (!content) return { attributes: { t: null, cm: null, vm: null }, inner: "" }
  if (content.kind === "richText") {
    const runs = content.runs.map((run) => writeRun(run, prefix)).join("")
    return {
      attributes: { t: "inlineStr", cm: null, vm: null },
      inner: `<${prefix}is>${runs}</${prefix}is>`
    }
  }
  if (content.kind === "formula") {
    const { formula, result, dynamicArrayRef: range, isFixedArray } = content
    // Only the opening tag takes this, as it may hold attributes; the closing one below is always
    // a bare "f".
    const tag = range ? `f t="array" ref="${formatRangeReference(range)}"` : "f"
    const value = writeResult(result ?? null, prefix)
    return {
      attributes: {
        ...value.attributes,
        cm: range && !isFixedArray ? getDynamicArrayIndex() : null,
        vm: null
      },
      inner: `<${prefix}${tag}>${escapeText(formula)}</${prefix}f>${value.inner}`
    }
  }
  if (content.kind === "string") {
    return {
      attributes: { t: "inlineStr", cm: null, vm: null },
      inner: `<${prefix}is>${writeText(content.value, prefix)}</${prefix}is>`
    }
  }
  const value = writeResult(content, prefix)
  return { ...value, attributes: { ...value.attributes, cm: null, vm: null } }
}

/**
 * Plain strings leave writeCellContent as inline text beforehand, so from there "str" only marks
 * text that a formula gave.
 */
const TYPES = { boolean: "b", error: "e", number: null, string: "str" } as const

/** Newer errors are written as "#VALUE!": programs find the right one when they compute. */
const STORED_ERRORS: ReadonlySet<string> = new Set(STORED_ERROR_CODES)

/** What a formula has come to. */
export function writeResult(result: FinalScalar | null, prefix: string): WrittenCell {
  // Tests the object and not its value, so 0, false and an empty string still get a value element.
  if (!result) return { attributes: { t: null }, inner: "" }
  const { kind, value } = result
  // Booleans are stored as digits: true becomes "1".
  const text =
    kind === "boolean"
      ? String(Number(value))
      : escapeText(kind === "error" && !STORED_ERRORS.has(value) ? "#VALUE!" : String(value))
  return { attributes: { t: TYPES[kind] }, inner: `<${prefix}v>${text}</${prefix}v>` }
}

const writeText = (text: string, prefix: string): string => {
  // Without the attribute, spaces at either end may be lost on reading: " a" gets it, "a b" does
  // not.
  const space = /^\s|\s$|\n/.test(text) ? ' xml:space="preserve"' : ""
  return `<${prefix}t${space}>${escapeText(text)}</${prefix}t>`
}

function writeRun({ text, font }: FinalTextRun, prefix: string): string {
  const written = writeText(text, prefix)
  if (!font) return `<${prefix}r>${written}</${prefix}r>`
  const { bold, italic, strike, underline, vertAlign, size, color, name } = font
  // Unset properties yield false or undefined and are filtered out: bold with size 11 leaves just
  // b and sz.
  const properties = [
    name !== undefined && `rFont val="${escapeXmlAttributeValue(name)}"`,
    bold && "b",
    italic && "i",
    strike && "strike",
    color && `color rgb="${toArgb(color)}"`,
    size !== undefined && `sz val="${size}"`,
    underline && "u",
    vertAlign && `vertAlign val="${vertAlign}"`
  ]
    .filter((property) => property)
    .map((property) => `<${prefix}${property as string}/>`)
  return `<${prefix}r><${prefix}rPr>${properties.join("")}</${prefix}rPr>${written}</${prefix}r>`
}
