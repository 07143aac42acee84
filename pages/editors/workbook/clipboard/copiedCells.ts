import { CellValueType, type ICellData, type Nullable, numfmt } from "@univerjs/core"
import { isDigitCode, isReadByGrid, readNumber } from "../numbers/readNumber.ts"
import { withHyphens } from "../numbers/withHyphens.ts"
import { type FormulaReader, readCopiedFormula } from "../typing/readFormula.ts"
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
const GENERAL = "General"
/** In which the grid reads whatever is pasted. */
const GRID_LOCALE = "en"

/**
 * Of lists and paragraphs that come as elements, the grid would join the last word of each to the next one, and a number
 * alone would be a word to it.
 */
export const isPlainText = ({ html, text = "" }: CopiedContents): boolean =>
  !html || (!/<table/i.test(html) && /\n|^[\d.,:%\s\p{Sc}+−-]+$/u.test(text.trim()))

/**
 * The grid reads what a copied cell shows, and reads it in English. Where its number is said beside it, or means
 * something else to the person, a mark takes the place of that text.
 */
export function markCopiedCells(
  { html, text }: CopiedContents,
  locale: string,
  formulas: FormulaReader
): CopiedContents & { readonly cells: MarkedCells } {
  const cells = new Map<string, CellChange>()
  const toMark = (cell: CellChange): string => {
    const mark = `${MARK}${cells.size}`
    cells.set(mark, cell)
    return mark
  }
  const markText = (written: string): string => {
    if (written.startsWith("=")) {
      const formula = readCopiedFormula(written, formulas)
      return formulas.isWhole(formula) ? formula : toMark(asText(written, GENERAL))
    }
    const truth = formulas.functionNames[written.trim().toUpperCase()]
    if (truth === "TRUE" || truth === "FALSE") return truth
    const cell = isDigitCode(written) ? asText(written, "@") : readOwnNumber(written, locale)
    return cell ? toMark(cell) : withHyphens(written)
  }
  const isNumber = (written: string): boolean => readNumber(written, locale) !== null
  if (html && !isPlainText({ html, text })) {
    return { html: markTable(html, toMark, markText, isNumber), cells }
  }
  const marked = text?.replaceAll(/[^\t\r\n]+/g, markText)
  // Text without lines and columns is no cell to the grid.
  return marked && cells.has(marked)
    ? { html: `<table><tr><td>${marked}</td></tr></table>`, cells }
    : { text: marked, cells }
}

const asText = (text: string, pattern: string): CellChange => ({
  v: text,
  t: CellValueType.STRING,
  pattern
})

function markTable(
  html: string,
  toMark: (cell: CellChange) => string,
  markText: (written: string) => string,
  isNumber: (written: string) => boolean
): string {
  const page = new DOMParser().parseFromString(html, "text/html")
  const isCalc = page.querySelector("td[sdval]") !== null
  const formats = createFormatReader(page)
  // The grid knows styles alone.
  for (const font of page.querySelectorAll("font")) {
    font.style.color ||= font.color
    font.style.fontFamily ||= font.face
  }
  for (const element of page.querySelectorAll<HTMLTableCellElement>("td, th")) {
    element.style.backgroundColor ||= element.bgColor
    if (isCalc) alignCalcCell(element)
    else joinSpacedNumber(element, isNumber)
    const text = findText(element)
    if (!text) {
      // A line break keeps an empty cell open, and is no text of it.
      if (element.textContent.trim() === "") {
        for (const lineBreak of element.querySelectorAll("br")) lineBreak.remove()
      }
      continue
    }
    const cell = isCalc
      ? readCalcCell(element, isNumber)
      : formats.isText(element)
        ? asText(text.data, "@")
        : null
    const written = formats.isFraction(element) ? withWhole(text.data) : text.data
    text.data = cell ? toMark(cell) : markText(written)
  }
  return page.documentElement.outerHTML
}

/** For texts, as Excel writes it. No browser reads such a style. */
const TEXT_FORMAT = /mso-number-format\s*:\s*["']?\\?@["']?\s*(?:;|$)/i
/** A text, as Google's spreadsheets say it. */
const TEXT_VALUE = /^\{"1":2,/

/** Such as "# ?/?", as Excel writes it. */
const FRACTION_FORMAT = /mso-number-format\s*:[^;]*\?\\?\//i

/** What other programs say of a cell's number, by the rules of its classes or beside it. */
function createFormatReader(page: Document) {
  const rules = Array.from(page.querySelectorAll("style")).flatMap(({ textContent }) =>
    Array.from(textContent.matchAll(/\.([\w-]+)\s*\{([^}]*)\}/g))
  )
  const createTest = (format: RegExp): ((element: Element) => boolean) => {
    const classes = rules.flatMap(([, name = "", rule = ""]) =>
      format.test(rule.trim()) ? name : []
    )
    return (element) =>
      classes.some((name) => element.classList.contains(name)) ||
      format.test(element.getAttribute("style") ?? "")
  }
  const [hasTextFormat, hasFractionFormat] = [TEXT_FORMAT, FRACTION_FORMAT].map(createTest)
  return {
    /** Also where it looks like a number. */
    isText: (element: Element): boolean =>
      hasTextFormat!(element) || TEXT_VALUE.test(element.getAttribute("data-sheets-value") ?? ""),
    isFraction: (element: Element): boolean =>
      hasFractionFormat!(element) ||
      element.getAttribute("data-sheets-numberformat")?.includes("?/") === true
  }
}

/** Of a fraction. Without a whole number before it, it would be a day. */
const withWhole = (text: string): string =>
  text.replace(/^\s*(-?)(?=\d+\/\d+\s*$)/, (_, sign: string) => `${sign}0 `)

/** In accounts, Excel puts blanks between a number and its signs, in elements of their own. */
function joinSpacedNumber(element: Element, isNumber: (written: string) => boolean): void {
  if (!element.querySelector('[style*="mso-spacerun"]')) return
  const written = element.textContent.replaceAll(/\s+/g, "")
  if (isNumber(written)) element.textContent = written
}

/** LibreOffice says of each cell where its text stands, also where it would anyway. */
function alignCalcCell(element: HTMLTableCellElement): void {
  const usual = element.hasAttribute("sdval") ? "right" : "left"
  if (element.align !== usual) element.style.textAlign ||= element.align
  if (element.vAlign !== "bottom") element.style.verticalAlign ||= element.vAlign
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

function readCalcCell(element: Element, isNumber: (written: string) => boolean): CellChange | null {
  const text = element.textContent.trim()
  const value = element.getAttribute("sdval")
  if (value === null) {
    if (text.startsWith("=")) return asText(text, GENERAL)
    // A text that looks like a number, such as 007.
    return numfmt.parseValue(text) || isNumber(text) ? asText(text, "@") : null
  }
  const format = element.getAttribute("sdnum") ?? ""
  const number = readCalcNumber({ value, format, text })
  return number && { v: number.value, t: CellValueType.NUMBER, pattern: number.pattern }
}

/** Null where the grid reads the same. */
function readOwnNumber(written: string, locale: string): CellChange | null {
  const text = withHyphens(written)
  const number = readNumber(text, locale)
  if (!number || isReadByGrid(text, number, GRID_LOCALE)) return null
  return { v: number.value, t: CellValueType.NUMBER, pattern: number.pattern ?? GENERAL }
}

export function unmarkCell(cell: Nullable<ICellData>, cells: MarkedCells): ICellData | null {
  const found = cells.get(String(cell?.v))
  if (!cell || !found) return null
  const { pattern, ...content } = found
  const style = typeof cell.s === "object" ? cell.s : null
  return { ...cell, ...content, p: null, s: { ...style, n: { pattern } } }
}
