import {
  CellValueType,
  getNumfmtParseValueFilter,
  type ICellData,
  type Nullable,
  numfmt
} from "@univerjs/core"
import { type FormulaLanguage, readCopiedFormula } from "../typing/readFormula.ts"
import { readNumber } from "../typing/readNumber.ts"
import { withHyphens } from "../typing/withHyphens.ts"
import { readCalcNumber } from "./readCalcNumber.ts"

type CellChange = Pick<ICellData, "v" | "t"> & { readonly pattern: string }

/** What copied cells hold, by the marks that stand in them in place of their texts. */
export type MarkedCells = ReadonlyMap<string, CellChange>

/** What is in the clipboard. Html comes first. */
export interface CopiedContents {
  readonly html?: string | undefined
  readonly text?: string | undefined
}

/** No text of a person begins with it. */
const MARK = "\u{F0000}"
/** In which the grid reads whatever is pasted. */
const GRID_LOCALE = { locale: "en" }

/**
 * The grid reads what a copied cell shows, and reads it in English. Where its number is said beside it, or means
 * something else to the person, a mark takes the place of that text.
 */
export function markCopiedCells(
  { html, text }: CopiedContents,
  locale: string,
  formulas: FormulaLanguage
): CopiedContents & { readonly cells: MarkedCells } {
  const cells = new Map<string, CellChange>()
  const toMark = (cell: CellChange): string => {
    const mark = `${MARK}${cells.size}`
    cells.set(mark, cell)
    return mark
  }
  const markText = (written: string): string => {
    if (written.startsWith("=")) return readCopiedFormula(written, formulas)
    const cell = readOwnNumber(written, locale)
    return cell ? toMark(cell) : withHyphens(written)
  }
  if (html) return { html: markTable(html, toMark, markText), cells }
  const marked = text?.replaceAll(/[^\t\r\n]+/g, markText)
  // Text without lines and columns is no cell to the grid.
  return marked && cells.has(marked)
    ? { html: `<table><tr><td>${marked}</td></tr></table>`, cells }
    : { text: marked, cells }
}

function markTable(
  html: string,
  toMark: (cell: CellChange) => string,
  markText: (written: string) => string
): string {
  const page = new DOMParser().parseFromString(html, "text/html")
  const isCalc = page.querySelector("td[sdval]") !== null
  // The grid knows styles alone.
  for (const font of page.querySelectorAll("font")) {
    font.style.color ||= font.color
    font.style.fontFamily ||= font.face
  }
  for (const element of page.querySelectorAll("td, th")) {
    const text = findText(element)
    if (!text) continue
    const cell = isCalc ? readCalcCell(element) : null
    text.data = cell ? toMark(cell) : markText(text.data)
  }
  return page.documentElement.outerHTML
}

/** A number or a word stands in one piece, within elements that say how it looks. */
function findText(element: Element): Text | null {
  const texts = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  let found: Text | null = null
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    if (text.data.trim() === "") continue
    if (found) return null
    found = text
  }
  return found
}

function readCalcCell(element: Element): CellChange | null {
  const text = element.textContent.trim()
  const value = element.getAttribute("sdval")
  if (value === null) {
    // A text that looks like a number, such as 007.
    return numfmt.parseValue(text) ? { v: text, t: CellValueType.STRING, pattern: "@" } : null
  }
  const format = element.getAttribute("sdnum") ?? ""
  const number = readCalcNumber({ value, format, text })
  return number && { v: number.value, t: CellValueType.NUMBER, pattern: number.pattern }
}

/** Null where the grid reads the same. */
function readOwnNumber(written: string, locale: string): CellChange | null {
  const text = withHyphens(written)
  const number = readNumber(text, locale)
  if (!number || getNumfmtParseValueFilter(text.trim(), GRID_LOCALE)?.v === number.value)
    return null
  return { v: number.value, t: CellValueType.NUMBER, pattern: number.pattern ?? "General" }
}

export function unmarkCell(cell: Nullable<ICellData>, cells: MarkedCells): ICellData | null {
  const found = cells.get(String(cell?.v))
  if (!cell || !found) return null
  const { pattern, ...content } = found
  const style = typeof cell.s === "object" ? cell.s : null
  return { ...cell, ...content, p: null, s: { ...style, n: { pattern } } }
}
